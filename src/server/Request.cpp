#include "server/Request.h"

#include <charconv>

#include "base/Http.h"

namespace server {

namespace {

[[noreturn]] void refuse(std::string_view key) { throw Refusal("bad field '" + std::string(key) + "'"); }

Json parse(const std::string& text) {
  try {
    return base::parseJson(text);
  } catch (const base::JsonError& error) {
    throw Refusal(error.what());
  }
}

}  // namespace

Request Request::ofForm(std::string_view form) {
  Json fields = Json::object();
  for (auto& [name, value] : base::Http::parseForm(form)) fields.set(name, std::move(value));
  return Request(fields);
}

Request Request::ofJson(std::string_view text) {
  Json fields = parse(std::string(text));
  if (!fields.isObject()) throw Refusal("not an object");
  return Request(fields);
}

std::string Request::text(std::string_view key, size_t longest) const {
  const Json value = fields_.get(key);
  if (!value.isString() || value.asString().empty() || value.asString().size() > longest) refuse(key);
  return value.asString();
}

int Request::number(std::string_view key, int least, int most) const {
  const Json value = fields_.get(key);
  int64_t result = 0;
  if (value.isInteger()) {
    result = value.asInt64();
  } else {
    const std::string digits = text(key);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), result);
    if (error != std::errc() || end != digits.data() + digits.size()) refuse(key);
  }
  if (result < least || result > most) refuse(key);
  return static_cast<int>(result);
}

Request Request::object(std::string_view key) const {
  const Json value = fields_.get(key);
  if (!value.isObject()) refuse(key);
  return Request(value);
}

Json Request::list(std::string_view key) const {
  Json value = fields_.get(key);
  if (value.isString()) value = parse(value.asString());
  if (!value.isList()) refuse(key);
  return value;
}

Json under(Json document, std::string_view key) {
  Json found = document.get(key);
  if (!found.isObject()) {
    found = Json::object();
    document.set(key, found);
  }
  return found;
}

}  // namespace server
