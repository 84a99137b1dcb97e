// The terms that players agree to, in full.
#include "localserver/WebHandler.h"

namespace {

// A raw string goes out as typed, line breaks and quotes included, and ends at the first round
// bracket followed by a quote, so the text must not hold that pair. The 180 days are also
// kDaysKept in KeepGemBatches; change both together.
constexpr char kEnglish[] = R"(<!doctype html><meta charset="utf-8"><title>House rules</title>
<h1>House rules</h1>
<h2>One: be kind</h2>
<p>To those whom you meet here, and to yourself. Names, notes and lines in the chat are read by
people of every age. What would hurt one of them is taken down.
<h2>Two: what you buy</h2>
<p>Gems, packs and passes are yours to use in this game. They cannot be sold or given away, and are
not paid back. Bought gems can be used for 180 days.
<h2>Three: what we keep</h2>
<p>Your name, your passage number and your progress are kept on our server, and used for nothing but
this game. Ask the support, and they are deleted.
<h2>Four: fair play</h2>
<p>Whoever breaks the game for others, with a changed client or by any other way, is shut out of it.
)";

// The same four points as in the English text, so a change of terms belongs in both.
constexpr char kJapanese[] = R"(<!doctype html><meta charset="utf-8"><title>利用規約</title>
<h1>利用規約</h1>
<h2>一、親切に</h2>
<p>ここで出会う人にも、自分にも親切に。名前、手紙、チャットは、あらゆる年齢の方が読みます。誰かを傷つけるものは削除します。
<h2>二、購入したもの</h2>
<p>宝石、パック、パスは、このゲームの中だけで使えます。売ったり譲ったりはできず、払い戻しもありません。有償宝石の期限は180日です。
<h2>三、保存するもの</h2>
<p>名前、旅券番号、進行状況はサーバーに保存し、このゲームだけに使います。サポートにお申し付けいただければ、削除します。
<h2>四、公正に</h2>
<p>改造したクライアントなどで、ほかの人の遊びを壊す方には、利用をお断りします。
)";

// Just the exact value "ja" brings the Japanese text; a missing or different "lang" gets the
// English one.
const WebHandler rules("rules.html", [](const WebCall& call) {
  return WebReply::Page(call.Query("lang") == "ja" ? kJapanese : kEnglish);
});

}  // namespace
