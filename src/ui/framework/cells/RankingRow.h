// The row of a ranking as its card cells know it: another player's cards and equipment.
#pragma once

#include <memory>
#include <vector>

struct Asset;
struct Card;
class UITemplateCard;

class RankingRow {
 public:
  virtual ~RankingRow() = default;
  virtual std::vector<std::shared_ptr<Card>> CardsList() const = 0;
  virtual std::vector<std::shared_ptr<Asset>> AssetsList() const = 0;
  // The cells of the player's representative cards.
  virtual std::vector<UITemplateCard*> represents() const = 0;
};
