#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// The answer to a question put to the A/B service.
class GTAnswer {
 public:
  virtual ~GTAnswer() = default;
  virtual void use() = 0;  // the asker acts on it
  virtual std::string getValue() = 0;
  virtual std::string getTreatment() = 0;
};

// An alternative that carries properties.
struct GTAlt {
  std::string name;
  Json props;
};

// An answer that is fixed.
class GenericAns : public GTAnswer {
 public:
  explicit GenericAns(std::string alt) : alt_(std::move(alt)) {}
  void use() override {}
  std::string getValue() override { return alt_; }
  std::string getTreatment() override { return ""; }

 private:
  std::string alt_;
};

using AnswerCallback = Action<GTAnswer&>;

// The A/B service, as the game layer supplies it.
class GroupTestWrapper {
 public:
  virtual ~GroupTestWrapper() = default;
  virtual void init(const std::string& projectId, bool testMode, bool requiresConsent, bool hasConsent,
                    int timeout) = 0;
  virtual void setGdprConsent(bool hasConsent) = 0;
  virtual void ask(const std::string& question, const std::vector<std::string>& options, AnswerCallback cb,
                   bool alwaysNew) = 0;
  virtual void ask(const std::string& question, const std::vector<GTAlt>& options, AnswerCallback cb,
                   bool alwaysNew) = 0;
  virtual void reward(const std::string& reward) = 0;
  virtual void reward(const std::string& reward, const Json& attr) = 0;
  virtual void setAttributes(const Json& d) = 0;
  virtual Text getAPKSignKey() = 0;
};

// Puts the game's questions to the A/B service, with fresh facts about the player each time.
class GroupTestManager {
 public:
  static constexpr bool TEST_MODE = true;

  explicit GroupTestManager(GCore& core);  // with the adapter that answers the first alternative
  void setWrapper(std::unique_ptr<GroupTestWrapper> gtWrapper) { gtWrapper_ = std::move(gtWrapper); }
  void init();
  void finishSession();
  void setCurrentLevel(LevelBinder* currentLevel) { currentLevel_ = currentLevel; }
  void ask(const std::string& question, const std::vector<std::string>& alt, AnswerCallback cb, bool alwaysNew);
  void ask(const std::string& question, const std::vector<GTAlt>& alt, AnswerCallback cb, bool alwaysNew);
  void reward(const std::string& reward);
  void reward(const std::string& reward, const Json& attr);
  void reloadAttributes();
  void onConsentChanged();
  Text getAPKSignKey();
  std::unique_ptr<GTAnswer> getGenericAns(const std::vector<GTAlt>& alt);
  std::unique_ptr<GTAnswer> getGenericAns(const std::vector<std::string>& alt);
  bool verify(GTAnswer& ans);

 private:
  void addCards(Inventory& inventory, Json& attr);
  void addLevels(Stats& stats, Json& attr);
  void addDifficulties(Stats& stats, Json& attr);
  void addChestSlotData(ChestSlot slot, Json& attr);
  void setRarityOfferAttrs(Stats& stats, Json& attr, Rarity rarity);
  void setOfferCountAndValue(Json& attr, const std::string& prefix, int count, int value);

  GCore& core_;
  std::unique_ptr<GroupTestWrapper> gtWrapper_;
  LevelBinder* currentLevel_ = nullptr;
  bool initialized_ = false;
  double lastFinishSess_ = 0;  // unix seconds
};

}  // namespace kvlib
