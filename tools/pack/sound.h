#pragma once

#include <string>

// Plays a score and gives it as Ogg Vorbis. Its first line is "once 0 VOLUME ECHO", or "loop LENGTH VOLUME
// ECHO" for a clip that repeats without a seam. Then come notes, a line each:
//   INSTRUMENT START LENGTH VOLUME FROM TO      times in seconds, pitches in Hz
// Throws std::runtime_error on a line that it can't play.
std::string playScore(const std::string& score);
