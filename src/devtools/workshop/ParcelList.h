// The workshop's long list: a thousand parcels that wait on the quay. A tap carries one aboard.
#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Atlas.h"
#include "engine/packages/AssetField.h"
#include "engine/values/Color.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseScrollView;
class Label;
class ProgressBar;
class Sprite;

// What is in a parcel.
struct Goods {
  std::string picture, name, text;
  FIELDS(Goods, void, picture, name, text)
};

struct Parcel {
  int number = 0;
  const Goods* goods = nullptr;
  int count = 1;
  bool isAboard = false;
};

class ParcelRow : public BaseScrollViewObject {
 public:
  void Show(const std::shared_ptr<Parcel>& parcel);
  // For the row's button.
  void Take();

 private:
  std::shared_ptr<Parcel> parcel_;
  Ref<Sprite> picture_, tick_;
  Ref<Label> name_, number_, count_;

  FIELDS(ParcelRow, BaseScrollViewObject, picture_, tick_, name_, number_, count_)
  OPERATIONS(ParcelRow, Take)
};

class ParcelList : public Component {
 public:
  void CarryAboard(Parcel& parcel);
  // The next ones in the order of the list, which then shows those that still wait.
  void TakeNext(int count);
  void GoToFirst() { GoTo(0); }

  void started() override;

 private:
  std::vector<Goods> goods_;
  int total_ = 1000;
  std::vector<std::shared_ptr<Parcel>> parcels_;
  int aboard_ = 0;
  Ref<BaseScrollView> list_;
  Ref<ProgressBar> progress_;
  Ref<Label> tally_, remark_;

  void GoTo(int index);
  // With what the heroine says of the last parcel.
  void ShowChange(const Parcel& last);
  void ShowTally();

  FIELDS(ParcelList, Component, goods_, total_, list_, progress_, tally_, remark_)
  OPERATIONS(ParcelList, TakeNext, GoToFirst)
};
