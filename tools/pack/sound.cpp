/*
 * Turns a score in text into an Ogg Vorbis clip with one channel. playScore reads the kind,
 * length, volume and share of echo, then the notes, and adds each note into one buffer of samples,
 * as tones or as filtered noise. Echo, the fade at the end and the levelling follow in this order,
 * so that loudness is measured on the finished sound, and encode comes last.
 */
#include "sound.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <cstdint>
#include <map>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace {

const int rate = 44100;
using Samples = std::vector<float>;

struct Partial {
    double ratio, volume, decay;  // times the pitch; at the start; how fast it fades, in 1/s
};

// An instrument that isn't held needs a decay above 0 in every partial, because play divides by
// the slowest. The vibrato is a share of the pitch: .006 swings it by 0.6 % either way.
struct Instrument {
    double attack;  // seconds
    bool held;      // sounds as long as the note; else it fades by itself
    std::vector<Partial> partials;
    double vibrato = 0;
};

// Partials that lie close together beat: the pad's 1 and 1.004 at 250 Hz are 250 and 251 Hz and
// swell once a second.
const std::map<std::string, Instrument, std::less<>> instruments{
    {"bell", {.001, false, {{1, .6, 4}, {2, .25, 6}, {2.76, .25, 9}, {5.4, .13, 14}, {8.93, .06, 22}}}},
    {"marimba", {.002, false, {{1, .85, 7}, {3.93, .22, 22}, {9.2, .08, 45}}}},
    {"pluck", {.002, false, {{1, .55, 4}, {2, .3, 6}, {3, .16, 9}, {4, .1, 12}, {5, .06, 16}, {6, .04, 20}}}},
    {"bass", {.004, false, {{1, .8, 3}, {2, .35, 6}, {3, .12, 10}}}},
    {"flute", {.035, true, {{1, .6, 0}, {2, .12, 0}, {3, .05, 0}}, .006}},
    {"brass",
     {.025, true, {{1, .34, 0}, {2, .26, 0}, {3, .18, .5}, {4, .12, 1}, {5, .08, 2}, {6, .05, 3}}, .003}},
    {"pad", {.12, true, {{1, .35, 0}, {1.004, .3, 0}, {2.003, .12, 0}, {3, .05, 0}}}},
    {"voice", {.02, true, {{1, .5, 0}, {2, .3, 1}, {3, .2, 0}, {5, .08, 0}}, .015}},
    {"drop", {.001, false, {{1, 1, 9}}}},  // drums and bubbles: a pitch that falls or rises
};

// Noise around a pitch: `sharp` is how narrow, `decay` as above (0 swells and ebbs).
struct Noise {
    double sharp, decay;
};
const std::map<std::string, Noise, std::less<>> noises{{"breath", {1.2, 0}},  {"hit", {.7, 18}},
                                                       {"shaker", {1.5, 40}}, {"crash", {.5, 4}},
                                                       {"wood", {8, 38}},     {"click", {3, 90}}};

struct Note {
    std::string instrument;
    double start, length, volume, from, to;
};

// Adds a sample; in a clip that repeats, what rings on past its end sounds on at its beginning.
void mix(Samples& out, std::size_t at, double value, bool loops) {
    // In a clip of 44100 samples, position 44200 of a loop lands on 100.
    if (at >= out.size()) {
        if (!loops) return;
        at %= out.size();
    }
    out[at] += float(value);
}

double bend(const Note& note, double t) {  // the pitch slides evenly for the ear
    // Equal times give equal ratios: from 200 to 800 Hz the pitch is 400 halfway. After the note's
    // length it stays at the last pitch.
    return note.from * std::pow(note.to / note.from, std::min(1., t / note.length));
}

void play(const Note& note, const Instrument& instrument, Samples& out, bool loops) {
    const double tau = 6.283185307179586, release = .06;
    double slowest = 1e9;
    for (const Partial& p : instrument.partials) slowest = std::min(slowest, p.decay);
    // A held tone gets .06 s more to fade. Any other rings at least until its slowest partial is
    // down to e^-5, under 1 %: the bell's decay of 4 gives 1.25 s.
    double length = instrument.held ? note.length + release : std::max(note.length, 5 / slowest);
    std::size_t first = std::size_t(note.start * rate), count = std::size_t(length * rate);
    // A partial is a point that turns round the origin and draws nearer to it.
    std::vector<std::complex<double>> points, turns(instrument.partials.size());
    // Partials above about 20 kHz are silenced, as those beyond half the rate would fold back into
    // false tones.
    for (const Partial& p : instrument.partials)
        points.push_back(p.ratio * note.to < rate / 2.2 ? p.volume : 0);
    for (std::size_t i = 0; i < count; i++) {
        double t = double(i) / rate, value = 0;
        // Working out the pitch only every 32 samples, under a millisecond, spares costly
        // functions. The points keep their place, so a new pitch makes no jump in the wave.
        if (i % 32 == 0) {
            double pitch = bend(note, t) * (1 + instrument.vibrato * std::sin(t * 36));
            for (std::size_t p = 0; p < points.size(); p++)
                turns[p] = std::polar(std::exp(-instrument.partials[p].decay / rate),
                                      tau * pitch * instrument.partials[p].ratio / rate);
        }
        for (std::size_t p = 0; p < points.size(); p++) value += (points[p] *= turns[p]).imag();
        double shape = std::min(1., t / instrument.attack) * std::min(1., (length - t) / release);
        mix(out, first + i, value * shape * note.volume, loops);
    }
}

void play(const Note& note, const Noise& noise, Samples& out, bool loops) {
    // Seeded from the start time, so a score makes the same noise on every run.
    std::uint32_t seed = std::uint32_t(note.start * 1000) * 2654435761u + 12345;
    double low = 0, band = 0, length = noise.decay > 0 ? std::max(note.length, 5 / noise.decay) : note.length;
    std::size_t first = std::size_t(note.start * rate), count = std::size_t(length * rate);
    for (std::size_t i = 0; i < count; i++) {
        seed = seed * 1664525 + 1013904223;
        // The upper 24 bits, scaled to the range from -1 to just under 1.
        double t = double(i) / rate, white = double(seed >> 8) / (1 << 23) - 1;
        double step = 2 * std::sin(3.14159265 * std::min(bend(note, t), 7000.) / rate);
        // A filter of two running sums that lets through the band around the pitch. low goes
        // first, since band uses its new value.
        low += step * band;
        band += step * (white - low - band / noise.sharp);
        // Noise with a decay fades and ends in a ramp of 10 ms; the other kind follows a squared
        // sine, 0 at both ends and full in the middle.
        double shape = noise.decay > 0 ? std::exp(-noise.decay * t) * std::min(1., (length - t) / .01)
                                       : std::pow(std::sin(3.14159265 * t / length), 2);
        mix(out, first + i, band * shape * note.volume, loops);
    }
}

// A small room: four delays that feed themselves, then two that blur. A clip that repeats has been going on
// for ever.
void addEcho(Samples& out, double share, bool loops) {
    struct Delay {
        std::vector<float> line;
        std::size_t at = 0;
        float pass(float in, float feedback, bool blur) {
            float late = line[at], back = in + late * feedback;
            line[at] = back;
            at = (at + 1) % line.size();
            return blur ? late - in * feedback : late;
        }
    };
    std::array<Delay, 4> combs{{{std::vector<float>(1557)},
                                {std::vector<float>(1617)},
                                {std::vector<float>(1491)},
                                {std::vector<float>(1422)}}};
    std::array<Delay, 2> blurs{{{std::vector<float>(225)}, {std::vector<float>(556)}}};
    // out is overwritten on the way, and a loop needs the dry sound twice.
    const Samples dry = out;
    // For a loop the first pass serves to fill the delays with the end of the clip; the second
    // starts from there and replaces the output.
    for (int pass = loops ? 0 : 1; pass < 2; pass++)
        for (std::size_t i = 0; i < dry.size(); i++) {
            float wet = 0;
            for (Delay& comb : combs) wet += comb.pass(dry[i], .78f, false) * .25f;
            for (Delay& blur : blurs) wet = blur.pass(wet, .5f, true);
            out[i] = dry[i] + wet * float(share);
        }
}

void level(Samples& out, double volume) {  // all clips equally loud, but for their volume
    float peak = 0;
    double power = 0;
    for (float s : out) peak = std::max(peak, std::abs(s)), power += s * s;
    // Also catches an empty clip, before the division by its size.
    if (peak == 0) throw std::runtime_error("a clip without a sound");
    double loudness = std::sqrt(power / double(out.size()));
    // The smaller gain wins, so that neither limit is passed: peak .5 and loudness .05 allow 1.64
    // and 4, and 1.64 is taken.
    float gain = float(std::min(.82 / peak, .2 / loudness));
    for (float& s : out) s *= gain * float(volume);
}

std::string encode(const Samples& samples) {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 1, rate, .2f)) throw std::runtime_error("no Vorbis encoder");
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    // A fixed serial number doesn't vary the bytes from run to run.
    ogg_stream_init(&stream, 1);

    std::string out;
    ogg_page page;
    auto put = [&] {
        out.append(reinterpret_cast<char*>(page.header), std::size_t(page.header_len));
        out.append(reinterpret_cast<char*>(page.body), std::size_t(page.body_len));
    };
    // The three headers go first and are flushed, so that the sound starts on a new page, as Ogg
    // Vorbis demands.
    ogg_packet packets[3];
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    while (ogg_stream_flush(&stream, &page)) put();

    // With <= a clip of 2048 samples gets a third round with count 0, which tells the encoder that
    // the sound ends. One of 1500 has 476 in its second round and reports the end right after
    // them.
    for (std::size_t at = 0; at <= samples.size(); at += 1024) {
        int count = int(std::min<std::size_t>(1024, samples.size() - at));
        float** buffer = vorbis_analysis_buffer(&state, 1024);
        std::copy_n(samples.begin() + std::ptrdiff_t(at), count, buffer[0]);
        vorbis_analysis_wrote(&state, count);
        if (count && count < 1024) vorbis_analysis_wrote(&state, 0);  // the end
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) put();
            }
        }
        if (count < 1024) break;
    }
    while (ogg_stream_flush(&stream, &page)) put();

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return out;
}

}  // namespace

std::string playScore(const std::string& score) {
    std::istringstream lines(score);
    std::string kind;
    double length = 0, volume = 0, share = 0;
    // If this can't be read, no notes follow, and level throws because of the silence.
    lines >> kind >> length >> volume >> share;
    bool loops = kind == "loop";

    std::vector<Note> notes;
    for (Note n; lines >> n.instrument;) {
        if (!(lines >> n.start >> n.length >> n.volume >> n.from >> n.to) || n.length <= 0 || n.from <= 0 ||
            n.to <= 0)
            throw std::runtime_error("a note that can't be played: " + n.instrument);
        notes.push_back(n);
        // A clip that plays once grows to hold its notes: start 1, length .1 and share .2 need 1 +
        // .25 + .12 + .2 = 1.57 s. A loop keeps its length, and mix wraps the rest.
        if (!loops) length = std::max(length, n.start + std::max(n.length, .25) + .12 + share);
    }
    Samples out(std::size_t(length * rate));
    for (const Note& note : notes) {
        if (auto i = instruments.find(note.instrument); i != instruments.end())
            play(note, i->second, out, loops);
        else if (auto n = noises.find(note.instrument); n != noises.end()) play(note, n->second, out, loops);
        else throw std::runtime_error("no instrument " + note.instrument);
    }
    if (share > 0) addEcho(out, share, loops);
    if (!loops)  // no click where a long tone is cut
        for (std::size_t i = 0, fade = std::min<std::size_t>(out.size(), rate / 12); i < fade; i++)
            out[out.size() - 1 - i] *= float(i) / float(fade);
    level(out, volume);
    return encode(out);
}
