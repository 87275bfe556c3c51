#pragma once

#include <string>
#include <string_view>

// What the game and its server have agreed on, beside the fields of the requests.
namespace server {

// Where the game sends its requests unless a setting names another server: a name that no network knows, so that only
// the server inside the process can answer for it.
constexpr const char* LOCAL_HOST = "https://server.invalid";

// Requests that a player would like to forge travel enciphered, as Base64. Both sides derive the key from one text.
std::string encipher(std::string_view plain, std::string_view keyText);
std::string decipher(std::string_view secret, std::string_view keyText);  // throws a std::runtime_error when damaged

}  // namespace server
