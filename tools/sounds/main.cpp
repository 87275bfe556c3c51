// Makes the sounds of the game: ./make writes all of them, ./make rifle only those whose name holds "rifle".
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "Recipes.h"

using namespace synth;

namespace {

constexpr double HIGHEST = 0.89;  // one decibel below the limit: the coder may add a little

std::vector<Wave*> sides(Stereo& sound, const Recipe& recipe) {
  if (!recipe.wide) return {&sound.left};
  return {&sound.left, &sound.right};
}

// How loud it seems: the strongest fifth of a second, or all of a long piece; deep tones count less.
double loudness(const std::vector<Wave*>& waves, bool isLong) {
  const auto window = static_cast<size_t>(0.2 * RATE);
  std::vector<double> power;
  for (const Wave* wave : waves) {
    Filter ear, shelf;
    power.resize(std::max(power.size(), wave->size() + window));
    for (size_t i = 0; i < wave->size(); ++i) {
      const double heard = ear((*wave)[i], 90).high;
      const double sharp = shelf(heard, 1800).high;
      power[i] += std::pow(heard + 0.5 * sharp, 2) / static_cast<double>(waves.size());
    }
  }
  double sum = 0, best = 0;
  for (size_t i = 0; i < power.size(); ++i) {
    sum += power[i];
    if (!isLong && i >= window) sum -= power[i - window];
    best = std::max(best, sum);
  }
  return 10 * std::log10(best / static_cast<double>(isLong ? power.size() : window) + 1e-12);
}

void level(Stereo& sound, const Recipe& recipe) {
  const std::vector<Wave*> waves = sides(sound, recipe);
  const double gain = std::pow(10, (recipe.level - loudness(waves, recipe.wide)) / 20);
  double peak = 0;
  for (Wave* wave : waves) {
    for (float& each : *wave) {
      double value = each * gain;
      constexpr double KNEE = 0.65;  // from here on peaks are bent, not cut
      if (std::abs(value) > KNEE) {
        value = std::copysign(KNEE + (HIGHEST - KNEE) * std::tanh((std::abs(value) - KNEE) / (HIGHEST - KNEE)), value);
      }
      each = static_cast<float>(value);
      peak = std::max(peak, std::abs(value));
    }
  }
  if (recipe.loops) return;
  size_t end = 0;
  for (const Wave* wave : waves) {
    for (size_t i = 0; i < wave->size(); ++i) {
      if (std::abs((*wave)[i]) > 0.0015) end = std::max(end, i + 1);
    }
  }
  for (Wave* wave : waves) {
    wave->resize(end);
    const size_t fade = std::min<size_t>(end, 400);
    for (size_t i = 0; i < fade; ++i) (*wave)[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    // A tune that follows another one must not crack.
    const size_t rise = recipe.wide ? std::min<size_t>(end, 60) : 0;
    for (size_t i = 0; i < rise; ++i) (*wave)[i] *= static_cast<float>(i) / static_cast<float>(rise);
  }
}

void write(const std::filesystem::path& path, const std::vector<Wave*>& waves, float quality) {
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, static_cast<long>(waves.size()), static_cast<long>(RATE), quality)) {
    throw std::runtime_error("the coder refuses this quality");
  }
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);

  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  const auto put = [&](const ogg_page& page) {
    file.write(reinterpret_cast<const char*>(page.header), page.header_len);
    file.write(reinterpret_cast<const char*>(page.body), page.body_len);
  };
  ogg_packet header, comments, codes;
  vorbis_analysis_headerout(&state, &comment, &header, &comments, &codes);
  for (ogg_packet* packet : {&header, &comments, &codes}) ogg_stream_packetin(&stream, packet);
  ogg_page page;
  while (ogg_stream_flush(&stream, &page)) put(page);

  const size_t frames = waves[0]->size();
  for (size_t at = 0; at <= frames; at += 1024) {
    const size_t count = std::min<size_t>(1024, frames - at);
    if (count > 0) {
      float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(count));
      for (size_t i = 0; i < waves.size(); ++i)
        std::copy_n(waves[i]->begin() + static_cast<long>(at), count, buffer[i]);
      vorbis_analysis_wrote(&state, static_cast<int>(count));
    }
    if (count < 1024) vorbis_analysis_wrote(&state, 0);
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) put(page);
      }
    }
    if (count < 1024) break;
  }
  while (ogg_stream_flush(&stream, &page)) put(page);

  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
}

}  // namespace

int main(int argc, char** argv) {
  const std::filesystem::path folder = argc > 1 ? argv[1] : "content/sounds";
  const std::string wanted = argc > 2 ? argv[2] : "";
  Recipes recipes;
  addWeapons(recipes);
  addGear(recipes);
  addCreatures(recipes);
  addThrown(recipes);
  addHeroes(recipes);
  addInterface(recipes);
  addVehicles(recipes);
  addMusic(recipes);
  addActs(recipes);
  addWeather(recipes);
  for (const auto& [name, recipe] : recipes) {
    if (name.find(wanted) == std::string::npos) continue;
    Stereo sound = recipe.make();
    level(sound, recipe);
    const std::vector<Wave*> waves = sides(sound, recipe);
    write(folder / (name + ".ogg"), waves, recipe.quality);
    float peak = 0;
    for (const Wave* wave : waves) {
      for (float each : *wave) peak = std::max(peak, std::abs(each));
    }
    std::printf("%-24s %6.2f s  peak %5.1f dB  loudness %5.1f dB\n", name.c_str(),
                static_cast<double>(waves[0]->size()) / RATE, 20 * std::log10(peak), loudness(waves, recipe.wide));
  }
}
