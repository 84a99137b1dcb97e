// Several goods of one shop, to be bought with one request. While the cart has a shop, that shop's
// cells put their goods in here. It knows what is left of each currency, counted from the moment at
// which it first met it; goods of any other shop it ignores.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

struct GoodsInfo;
struct ShopOpenContext;

struct ShoppingCartGoods {
  ShoppingCartGoods() = default;
  explicit ShoppingCartGoods(const GoodsInfo& goods, int amount = 0);

  int ShopID = -1, ID = -1;
  int PriceID = -1, Price = 0;
  int Amount = 0;
};

class ShoppingCart {
 public:
  static ShoppingCart& Instance();
  // No line holds more.
  static int SYSTEM_MAX();

  // An empty cart for that shop. With a context it takes no more than is needed.
  void Setup(int shopID, std::shared_ptr<const ShopOpenContext> context = nullptr);
  void Clear() { Setup(-1); }
  // -1 while nobody buys by cart.
  int ShopID() const { return shopID; }
  bool IsFor(int shop) const { return shopID != -1 && shopID == shop; }
  const std::vector<ShoppingCartGoods>& GoodsList() const { return goodsList; }

  // Whatever else is in the cart.
  int GetBuyMaxQuality(const GoodsInfo& goods) const;
  // As many of that quantity as can still be paid for.
  int CheckBudget(const ShoppingCartGoods& line, int quantity);
  // Sets the quantity; none takes the line out.
  void Add(const ShoppingCartGoods& line, int amount);
  void Remove(const ShoppingCartGoods& line) { Add(line, 0); }
  int GetGoodsAmount(const ShoppingCartGoods& line) const;

  struct Bill {
    // How many different goods are in the cart.
    int count = 0;
    std::string priceStr;
  };
  // Also sorts the lines by their currency.
  Bill Cashier();

 private:
  int shopID = -1;
  std::shared_ptr<const ShopOpenContext> context_;
  std::vector<ShoppingCartGoods> goodsList;
  std::map<int, int64_t> budgetList;
};
