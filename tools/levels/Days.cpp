#include "tools/levels/Days.h"

#include <unistd.h>

#include <algorithm>
#include <numeric>
#include <set>
#include <sstream>

#include "tests/play/Month.h"

namespace {

constexpr const char* CURRENCIES[] = {"gold", "crystals", "tokens"};

double sum(const std::vector<double>& values) { return std::accumulate(values.begin(), values.end(), 0.0); }

}  // namespace

// One number a line: its day or level, its value, and its name to the end. All at once, because others write there too.
void Days::live(int count, uint32_t seed, KTV::AutomaticPlayer::Skill skill, FILE* out) {
  Month month(seed, skill);
  std::ostringstream lines;
  for (int i = 1; i <= count; ++i) {
    const Month::Day day = month.playDay();
    const auto write = [&](const std::string& name, double value) {
      lines << i << ' ' << value << ' ' << name << '\n';
    };
    write("won", day.levelsWon);
    write("minutes", day.minutes);
    write("wished", day.wishedMinutes);
    write("cards", day.cardLevels);
    write("damage", day.damagePerSecond);
    write("stars", day.stars);
    write("xp", day.xp);
    write("medals", day.medals);
    int fights = 0;
    for (const auto& [name, times] : day.did) {
      write("did " + name, times);
      if (name.ends_with(" won") || name.ends_with(" lost")) fights += times;
    }
    write("fights", fights);
    for (const std::string& screen : day.firstMet) write("met " + screen, 1);
    if (i == count) {
      for (const std::string& screen : month.missed()) write("missed " + screen, 1);
    }
    for (const auto& [name, amount] : day.sources) write("source " + name, amount);
    for (const auto& [currency, balance] : day.money) {
      write(currency + " in", balance.in);
      write(currency + " out", balance.out);
      write(currency + " left", balance.left);
      write(currency + " before", balance.before);
    }
  }
  int place = 0;
  for (const Month::Step& step : month.way()) {
    const auto write = [&](const char* name, double value) {
      lines << 100 + place << '_' << step.level << ' ' << value << ' ' << name << '\n';
    };
    ++place;
    write("day", step.day);
    write("tries", step.tries);
    write("won", step.health > 0);
    if (step.health > 0) write("health", step.health);
    write("damage", step.damagePerSecond);
  }
  for (const std::string& error : month.career.game.errors) std::fprintf(stderr, "%s\n", error.c_str());
  const std::string text = lines.str();
  if (::write(fileno(out), text.data(), text.size()) < 0) std::perror("careers");
}

void Days::read(FILE* in) {
  char text[500];
  while (std::fgets(text, sizeof text, in)) {
    std::istringstream line(text);
    std::string where, name;
    double value;
    line >> where >> value >> std::ws;
    std::getline(line, name);
    if (where.find('_') != std::string::npos) {
      levels_[where][name].push_back(value);
    } else {
      const int day = std::stoi(where);
      last_ = std::max(last_, day);
      players_ += day == 1 && name == "won";
      days_[day][name].push_back(value);
    }
  }
}

double Days::mean(int day, const std::string& name) const {
  const Numbers& numbers = days_.at(day);
  const auto found = numbers.find(name);
  return found == numbers.end() ? 0 : sum(found->second) / players_;
}

void Days::print() const {
  std::printf("%3s %6s %6s %6s %5s %5s %6s %6s %7s  %-20s %-20s %-20s %s\n", "day", "levels", "fights", "damage",
              "cards", "stars", "XP", "medals", "minutes", "gold: in, out, left", "crystals", "tokens",
              "what he did, the most frequent first");
  for (const auto& [day, numbers] : days_) {
    std::printf("%3d %6.1f %6.1f %6.0f %5.0f %5.0f %6.0f %6.0f %4.0f/%2.0f ", day, mean(day, "won"),
                mean(day, "fights"), mean(day, "damage"), mean(day, "cards"), mean(day, "stars"), mean(day, "xp"),
                mean(day, "medals"), mean(day, "minutes"), mean(day, "wished"));
    for (const std::string currency : CURRENCIES) {
      std::printf(" %6.0f%6.0f%6.0f  ", mean(day, currency + " in"), mean(day, currency + " out"),
                  mean(day, currency + " left"));
    }
    std::vector<std::pair<double, std::string>> did;
    for (const auto& [name, values] : numbers) {
      if (name.starts_with("did ") && sum(values) > 0) did.emplace_back(mean(day, name), name.substr(4));
    }
    std::ranges::sort(did, std::greater());
    for (const auto& [times, name] : did) std::printf("%s %.1f, ", name.c_str(), times);
    std::printf("\n");
  }
  printWay();
  printAccounts();
  printScreens();
}

// On which day they come to each screen of the hub and learn each lesson of the fight, and who never does.
void Days::printScreens() const {
  std::map<std::string, std::vector<double>> met;
  std::map<std::string, size_t> missed;
  for (const auto& [day, numbers] : days_) {
    for (const auto& [name, values] : numbers) {
      if (name.starts_with("met ")) met[name.substr(4)].insert(met[name.substr(4)].end(), values.size(), day);
      if (name.starts_with("missed ")) missed[name.substr(7)] = values.size();
    }
  }
  std::printf("\nscreens and lessons, and the day on which they first come:");
  for (const auto& [name, days] : met)
    std::printf(" %s %.1f,", name.c_str(), sum(days) / static_cast<double>(days.size()));
  std::printf("\nnever met, by how many:");
  for (const auto& [name, players] : missed) std::printf(" %s %zu,", name.c_str(), players);
  std::printf("\n");
}

void Days::printWay() const {
  std::printf("\n%-22s %5s %6s %6s %7s %7s\n", "level", "day", "tries", "never", "health", "damage");
  for (const auto& [level, numbers] : levels_) {
    const auto of = [&](const char* name) {
      const auto found = numbers.find(name);
      return found == numbers.end() ? 0 : sum(found->second) / static_cast<double>(found->second.size());
    };
    std::printf("%-22s %5.1f %6.1f %5.0f%% %6.0f%% %7.0f\n", level.c_str() + 4, of("day"), of("tries"),
                100 - 100 * of("won"), 100 * of("health"), of("damage"));
  }
}

void Days::printAccounts() const {
  for (const std::string currency : CURRENCIES) {
    std::map<std::string, double> sources;
    double in = 0, out = 0;
    for (const auto& [day, numbers] : days_) {
      in += mean(day, currency + " in");
      out += mean(day, currency + " out");
      for (const auto& [name, values] : numbers) {
        if (name.starts_with("source " + currency)) sources[name.substr(8 + currency.size())] += sum(values) / players_;
      }
    }
    const double before = mean(1, currency + " before"), left = mean(last_, currency + " left");
    const bool isBalanced = std::abs(before + in - out - left) < 1;
    std::printf("\n%s: %.0f at first + %.0f in - %.0f out %s %.0f left:", currency.c_str(), before, in, out,
                isBalanced ? "=" : "IS NOT", left);
    for (const auto& [name, amount] : sources) std::printf(" %s %.0f,", name.c_str(), amount);
  }
  std::printf("\n");
}
