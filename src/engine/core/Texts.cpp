/*
 * Looks up texts by term in two tables, that of the current language and the English one. All
 * calls share one State, made on first use, and state() reads the tables again when the app's
 * content folders have changed. load() picks the language and fills both tables; get() searches
 * them, trying the endings before the plain term. Listeners hear of a new language or new endings
 * through `changed`, but not of a reload by state().
 */
#include "engine/core/Texts.h"

#include <cstdlib>
#include <unordered_map>
#include <unordered_set>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"

namespace engine {

namespace {

using Terms = std::unordered_map<std::string, std::string>;

// 'errors: { no_internet: "..." }' and '"errors/no_internet": "..."' say the same.
void collect(const Content& in, const std::string& path, Terms& terms) {
  for (const base::Json::Entry& entry : in.fields()) {
    const Content value = in.of(entry);
    const std::string term = path.empty() ? entry.key : path + "/" + entry.key;
    if (value.value.isObject()) {
      collect(value, term, terms);
    } else if (!terms.emplace(term, value.text()).second) {
      // The nested and the flat spelling end in the same key, so a term given in both ways is
      // caught here.
      value.fail("'" + term + "' is given twice");
    }
  }
}

// Without a file there are no terms. An error ends the reading, but what was collected before it
// stays, as `terms` lives outside the guarded call.
Terms read(const std::string& language) {
  Terms terms;
  base::guarded("texts", [&] {
    const std::string file = App::get().contentFile("texts/" + language + ".json5");
    if (file.empty()) return;
    const base::Json root = base::parseJson5(readFile(file), file);
    collect(Content{root, file, 1}, "", terms);
  });
  return terms;
}

// The player's locale, such as "pt_BR".
std::string systemLocale() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    // 'pt_BR.UTF-8' becomes 'pt_BR'. A variable that is set but empty is passed over.
    if (value && *value) return std::string(value).substr(0, std::string(value).find_first_of(".@"));
  }
  return "";
}

constexpr const char* ENGLISH = "en";

}  // namespace

struct Texts::State {
  std::string content;  // the folders from which everything below was read
  std::string wanted;   // empty: the system's
  std::string language;
  Terms terms, english;
  std::vector<std::string> endings;
  std::unordered_set<std::string> missing;  // logged already
  base::Event<> changed;

  // The wanted language as the game speaks it: 'pt_BR', else 'pt', else English.
  void load() {
    const std::vector<std::string> known = Texts::languages();
    const std::string locale = wanted.empty() ? systemLocale() : wanted;
    language = ENGLISH;
    for (const std::string& name : {locale, locale.substr(0, locale.find('_'))}) {
      if (std::find(known.begin(), known.end(), name) == known.end()) continue;
      language = name;
      break;
    }
    english = read(ENGLISH);
    // With English spoken this table stays empty, since get() asks `english` next anyway.
    terms = language == ENGLISH ? Terms() : read(language);
    missing.clear();
  }
};

Texts::State& Texts::state() {
  static State state;
  // The line break makes this non-empty whenever an app exists, so the first call with an app
  // loads. Without one at first, it equals the initial value and nothing is read.
  const std::string content =
      App::exists() ? App::get().options().content + "\n" + App::get().options().extraContent : "";
  if (content != state.content) {
    state.content = content;
    state.load();
  }
  return state;
}

std::string Texts::get(std::string_view term) {
  if (term.empty()) return "";
  State& all = state();
  const std::string key(term);
  // The language's plain text wins over an English one with an ending: better the general advice
  // than a foreign one.
  for (const Terms* terms : {&all.terms, &all.english}) {
    for (const std::string& ending : all.endings) {
      auto it = terms->find(key + ending);
      if (it != terms->end()) return it->second;
    }
    auto it = terms->find(key);
    if (it != terms->end()) return it->second;
  }
  if (all.missing.insert(key).second) base::Log::error("No text for '" + key + "' in " + all.language);
  return key;
}

bool Texts::has(std::string_view term) {
  const State& all = state();
  const std::string key(term);
  return all.terms.contains(key) || all.english.contains(key);
}

std::string Texts::language() { return state().language; }

void Texts::setLanguage(std::string_view language) {
  State& all = state();
  const std::string before = all.language;
  all.wanted = language;
  all.load();
  // With 'pt' spoken, a change to 'pt_BR' that has no file of its own ends at 'pt' again and
  // raises nothing.
  if (all.language != before) all.changed.raise();
}

void Texts::setEndings(std::vector<std::string> endings) {
  State& all = state();
  if (all.endings == endings) return;
  all.endings = std::move(endings);
  all.changed.raise();
}

std::vector<std::string> Texts::languages() {
  return App::exists() ? App::get().contentFiles("texts", ".json5") : std::vector<std::string>();
}

base::Event<>& Texts::changed() { return state().changed; }

bool Texts::isMetric() {
  const std::string locale = systemLocale();
  // 'en_US' gives 'US'; a locale without a region, such as 'en', counts as metric. The system's
  // locale decides, not the language set for the game.
  const std::string region = locale.size() > 3 && locale[2] == '_' ? locale.substr(3) : "";
  return region != "US" && region != "LR" && region != "MM";
}

}  // namespace engine
