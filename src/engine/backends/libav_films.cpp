/*
 * Reads films from memory with FFmpeg's libraries, the pictures as RGBA and the sound as 16-bit
 * stereo. `File` holds the bytes and lets readers wait for those still to come, `Stream` decodes
 * one kind of stream from it, and `LibavFilm` and `hear` convert the frames. A complete file is
 * read on the caller's thread. For an arriving one, `LibavArrivingFilm` has a thread for the
 * pictures and another for the sound. These share their results with the caller through `lock` and
 * atomics.
 */
#include "engine/backends/libav_films.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstring>
#include <limits>
#include <mutex>
#include <thread>

#include "engine/arriving_film.h"

namespace engine {
namespace {

// Most of these C functions want the address of the pointer, for which the parameter, a copy, will
// do. The buffer of an `AVIOContext` is freed apart, as FFmpeg leaves it to the owner, and through
// the context, since FFmpeg may have exchanged it.
struct Close {
    void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
    void operator()(AVIOContext* io) const { av_free(io->buffer), avio_context_free(&io); }
    void operator()(AVCodecContext* decoder) const { avcodec_free_context(&decoder); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
    void operator()(SwrContext* sampler) const { swr_free(&sampler); }
};
template <class T>
using Owned = std::unique_ptr<T, Close>;

constexpr int mostPixels = 1920 * 1080;                                 // what phones show, and no more
constexpr size_t longestSound = size_t{SoundPort::rate} * 2 * 60 * 10;  // samples

/// A file in memory that may still grow. Who reads what isn't there yet waits for it.
class File {
  public:
    // Only a view: the bytes must outlast the file.
    explicit File(std::span<const uint8_t> whole) : bytes(whole), isWhole(true) {}
    File() = default;

    void add(std::string_view piece) {
        const std::scoped_lock hold(lock);
        grown.insert(grown.end(), piece.begin(), piece.end());
        // Growing may move the bytes, so the view is taken anew. Readers copy under the same lock
        // and never hold an old address.
        bytes = grown;
        more.notify_all();
    }
    void finish() {
        const std::scoped_lock hold(lock);
        isWhole = true;
        more.notify_all();
    }
    /// Nobody wants it any more: whoever reads is at its end.
    void leave() {
        const std::scoped_lock hold(lock);
        // Whole and empty at once: every waiting `read` wakes, finds its place beyond the end and
        // gives 0.
        isWhole = true, bytes = {};
        more.notify_all();
    }
    size_t read(size_t at, std::span<uint8_t> into) {  // 0: at the end
        std::unique_lock hold(lock);
        // One byte is enough to go on, so a read may give less than was asked: at 90 of 100 bytes
        // it gives 10.
        more.wait(hold, [&] { return isWhole || at < bytes.size(); });
        if (at >= bytes.size()) return 0;
        const size_t count = std::min(into.size(), bytes.size() - at);
        std::memcpy(into.data(), bytes.data() + at, count);
        return count;
    }
    int64_t size() const {  // below 0: not known yet
        const std::scoped_lock hold(lock);
        return isWhole ? static_cast<int64_t>(bytes.size()) : -1;
    }

  private:
    mutable std::mutex lock;
    std::condition_variable more;
    std::vector<uint8_t> grown;
    std::span<const uint8_t> bytes;
    bool isWhole = false;
};

/// The one kind of stream in a file that somebody wants.
class Stream {
  public:
    // Leaves `chosen` null when any step fails, which `operator bool` reports. With a file that
    // still arrives, this waits until enough of it is there.
    Stream(File& file, AVMediaType kind) : file(file) {
        constexpr int blockSize = 1 << 16;
        // FFmpeg keeps `this` for its calls to `read` and `seek`, so a stream must stay where it
        // was made.
        io.reset(
            avio_alloc_context(static_cast<uint8_t*>(av_malloc(blockSize)), blockSize, 0, this, read, nullptr, seek));
        AVFormatContext* opened = avformat_alloc_context();
        if (!opened || !io) {
            avformat_free_context(opened);
            return;
        }
        opened->pb = io.get();
        if (file.size() < 0) opened->flags |= AVFMT_FLAG_IGNIDX;  // an index at the end would have to be awaited
        if (avformat_open_input(&opened, nullptr, nullptr, nullptr) < 0) return;  // which frees it
        format.reset(opened);
        if (avformat_find_stream_info(opened, nullptr) < 0) return;
        const AVCodec* codec = nullptr;
        const int number = av_find_best_stream(opened, kind, -1, -1, &codec, 0);
        if (number < 0) return;
        decoder.reset(avcodec_alloc_context3(codec));
        if (!decoder || avcodec_parameters_to_context(decoder.get(), opened->streams[number]->codecpar) < 0) return;
        // Set last, so that a chosen stream always has an open decoder.
        if (avcodec_open2(decoder.get(), codec, nullptr) == 0) chosen = opened->streams[number];
    }
    Stream(const Stream&) = delete;

    explicit operator bool() const { return chosen != nullptr; }
    /// The next frame; null at the end, and where the file is broken.
    const AVFrame* next() {
        // The decoder is asked first and fed only when it wants more, because one packet may yield
        // several frames or none.
        for (;;) {
            const int state = avcodec_receive_frame(decoder.get(), frame.get());
            // The frame is used again by the following call; who needs it longer must take a
            // reference.
            if (state == 0) return frame.get();
            if (state != AVERROR(EAGAIN) || isOver) return nullptr;
            // At the end an empty packet tells the decoder to give out the frames it still holds.
            // The loop goes on to fetch them, and only then returns null.
            isOver = av_read_frame(format.get(), packet.get()) < 0;
            if (isOver)
                avcodec_send_packet(decoder.get(), nullptr);
            else if (packet->stream_index == chosen->index)
                avcodec_send_packet(decoder.get(), packet.get());
            av_packet_unref(packet.get());
        }
    }
    void rewind() {
        av_seek_frame(format.get(), chosen->index, 0, AVSEEK_FLAG_BACKWARD);
        // A decoder that was drained takes packets again only after a flush; it also drops frames
        // from the old place.
        avcodec_flush_buffers(decoder.get());
        isOver = false;
    }
    bool has(AVMediaType kind) const { return av_find_best_stream(format.get(), kind, -1, -1, nullptr, 0) >= 0; }
    /// 0: unknown. Some kinds of files know it only as a whole.
    double length() const {
        // The stream's length is in its own ticks, the file's in `AV_TIME_BASE` units. An unknown
        // one is negative in FFmpeg and becomes 0.
        if (chosen->duration > 0) return seconds(chosen->duration);
        return static_cast<double>(std::max<int64_t>(format->duration, 0)) / AV_TIME_BASE;
    }
    double seconds(int64_t ticks) const { return static_cast<double>(ticks) * av_q2d(chosen->time_base); }

  private:
    static int read(void* self, uint8_t* into, int size) {
        auto& stream = *static_cast<Stream*>(self);
        const size_t count = stream.file.read(stream.at, {into, static_cast<size_t>(size)});
        stream.at += count;
        // FFmpeg wants the end told by this code, not by a count of 0.
        return count ? static_cast<int>(count) : AVERROR_EOF;
    }
    static int64_t seek(void* self, int64_t offset, int from) {
        auto& stream = *static_cast<Stream*>(self);
        const int64_t size = stream.file.size();
        // FFmpeg asks for the size through the same function; nothing is moved then.
        if (from & AVSEEK_SIZE) return size < 0 ? AVERROR(ENOSYS) : size;
        if (from == SEEK_END && size < 0) return AVERROR(ENOSYS);
        const int64_t start = from == SEEK_CUR ? static_cast<int64_t>(stream.at) : from == SEEK_END ? size : 0;
        // While the size is unknown, the place may lie beyond what has arrived, and the next read
        // waits there.
        const int64_t last = size < 0 ? std::numeric_limits<int64_t>::max() : size;
        stream.at = static_cast<size_t>(std::clamp<int64_t>(start + offset, 0, last));
        return static_cast<int64_t>(stream.at);
    }

    File& file;
    size_t at = 0;
    // `format` keeps a bare pointer to `io`, so `io` is declared before it and destroyed after it.
    Owned<AVIOContext> io;
    Owned<AVFormatContext> format;

  public:
    Owned<AVCodecContext> decoder;
    AVStream* chosen = nullptr;

  private:
    Owned<AVFrame> frame{av_frame_alloc()};
    Owned<AVPacket> packet{av_packet_alloc()};
    bool isOver = false;
};

/// Gives left and right samples in turn, piece by piece, until `take` wants no more.
void hear(File& file, const std::function<bool(std::span<const int16_t> piece)>& take) {
    // A stream of its own, with its own place in the file, so the pictures are not disturbed.
    Stream heard(file, AVMEDIA_TYPE_AUDIO);
    if (!heard) return;
    AVCodecContext& decoder = *heard.decoder;
    AVChannelLayout stereo;
    av_channel_layout_default(&stereo, 2);
    SwrContext* made = nullptr;
    const int isReady = swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, SoundPort::rate, &decoder.ch_layout,
                                            decoder.sample_fmt, decoder.sample_rate, 0, nullptr);
    const Owned<SwrContext> sampler(made);
    if (isReady < 0 || swr_init(made) < 0) return;
    std::vector<int16_t> piece;
    while (const AVFrame* const frame = heard.next()) {
        // The most that may come out for each channel, with what the sampler has held back.
        const int room = swr_get_out_samples(made, frame->nb_samples);
        if (room < 0) return;
        piece.resize(2 * static_cast<size_t>(room));
        auto* into = reinterpret_cast<uint8_t*>(piece.data());
        const int count =
            swr_convert(made, &into, room, const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
        // The count is for one channel: 1000 mean 2000 numbers. A failed conversion gives an empty
        // piece, and the next frame is tried.
        if (!take(std::span(piece).first(2 * static_cast<size_t>(std::max(count, 0))))) return;
    }
}

class LibavFilm : public FilmReader {
  public:
    // When there is no picture stream, or its pictures are empty or too large, the width is not
    // set. The callers take a width of 0 as failure.
    explicit LibavFilm(File& file) : file(file), pictures(file, AVMEDIA_TYPE_VIDEO) {
        if (!pictures) return;
        const AVCodecContext& decoder = *pictures.decoder;
        if (decoder.width < 1 || decoder.height < 1 || int64_t{decoder.width} * decoder.height > mostPixels) return;
        width = decoder.width, height = decoder.height;
        const AVRational frequency = pictures.chosen->avg_frame_rate;
        if (frequency.num > 0 && frequency.den > 0) rate = static_cast<float>(av_q2d(frequency));
        length = static_cast<float>(pictures.length());
        // Without a known length the pictures are counted: 250 at a rate of 25 make 10 seconds.
        if (length <= 0) length = static_cast<float>(std::max<int64_t>(pictures.chosen->nb_frames, 1)) / rate;
    }

    bool show(float time, std::span<uint8_t> rgba) override {
        if (rgba.size() < size_t{4} * static_cast<size_t>(width * height)) return false;
        // Half a picture of slack. At a rate of 25 with the picture of 2.0 shown, 1.99 changes
        // nothing, but 1.97 starts over and decodes from the beginning up to there.
        if (time < shown - 0.5f / rate) pictures.rewind(), shown = -1, isOver = false;
        bool isNew = false;
        while (!isOver && time >= shown + 1 / rate) {  // who comes late skips pictures
            const AVFrame* const frame = pictures.next();
            isOver = !frame;
            if (isOver) break;
            // `latest` must be empty before it takes the new reference. Only the last picture
            // reached is converted, after the loop.
            av_frame_unref(latest.get());
            isNew = av_frame_ref(latest.get(), frame) == 0;
            shown = static_cast<float>(pictures.seconds(std::max<int64_t>(frame->best_effort_timestamp, 0)));
        }
        return isNew && convert(*latest, rgba);
    }

    bool isHeard() const { return pictures.has(AVMEDIA_TYPE_AUDIO); }
    std::optional<SoundData> sound() override {
        if (!isHeard()) return {};
        SoundData data{SoundPort::rate, 2, {}};
        hear(file, [&](std::span<const int16_t> piece) {
            data.samples.insert(data.samples.end(), piece.begin(), piece.end());
            // Checked after a piece is added, so the sound may pass the limit by part of one
            // piece.
            return data.samples.size() <= longestSound;
        });
        return data;
    }

  private:
    bool convert(const AVFrame& frame, std::span<uint8_t> rgba) {
        // The call either gives the old scaler back or frees it and makes another, so it must be
        // released from its owner first.
        scaler.reset(sws_getCachedContext(scaler.release(), frame.width, frame.height,
                                          static_cast<AVPixelFormat>(frame.format), width, height, AV_PIX_FMT_RGBA,
                                          SWS_BILINEAR, nullptr, nullptr, nullptr));
        const int row = 4 * width;
        // It starts at the last row and steps backwards: for 2 by 3 pixels the rows are written at
        // bytes 16, 8 and 0.
        uint8_t* const into[] = {rgba.data() + size_t{4} * static_cast<size_t>(width * (height - 1))};
        const int step[] = {-row};  // the bottom row comes first
        return scaler && sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, into, step) > 0;
    }

    File& file;
    Stream pictures;
    Owned<SwsContext> scaler;
    Owned<AVFrame> latest{av_frame_alloc()};
    float shown = -1;  // the time of the last picture
    bool isOver = false;
};

// `File` is the first base, hence built before `LibavFilm` reads from it and destroyed after it.
struct WholeFilm final : private File, public LibavFilm {
    explicit WholeFilm(std::span<const uint8_t> file) : File(file), LibavFilm(static_cast<File&>(*this)) {}
};

/// One thread decodes the picture that was asked for last, another one the sound, as far as the file reaches.
class LibavArrivingFilm final : public ArrivingFilm {
  public:
    LibavArrivingFilm() : watching([this] { watch(); }) {}
    ~LibavArrivingFilm() override {
        {
            // Changed under the lock, so that `watch` cannot miss it between its check and its
            // sleep.
            const std::scoped_lock hold(lock);
            isLeft = true;
        }
        // Wakes the threads that wait for bytes; the joins below would otherwise wait for a file
        // that may never be finished.
        file.leave();
        asked.notify_all();
        watching.join();
        if (hearing.joinable()) hearing.join();
    }

    State state() const override { return now; }
    void add(std::string_view piece) override { file.add(piece); }
    void finish() override { file.finish(); }
    bool waits(float time) const override {
        constexpr float late = 0.25f, ahead = 1;  // seconds: pictures may be late, sound must be there
        // At 5 seconds of a film of 5.5, the pictures must have reached 4.75 and the sound 5.5.
        // `heard` is at its greatest until `fill` is called, so a film without sound waits for
        // pictures alone.
        return shown + late < time || heard < std::min(time + ahead, length);
    }

    // Leaves the wish for `watch` and takes what has been finished since the last call, which may
    // belong to an earlier wish. False means that `rgba` is as it was.
    bool show(float time, std::span<uint8_t> rgba) override {
        const std::scoped_lock hold(lock);
        wanted = time;
        asked.notify_all();
        if (!std::exchange(isNew, false) || rgba.size() < picture.size()) return false;
        std::ranges::copy(picture, rgba.begin());
        return true;
    }

    std::optional<SoundData> sound() override {
        if (!isHeard) return {};
        const size_t count = 2 * static_cast<size_t>(length * SoundPort::rate);
        // Silence as long as the film, up to the limit; `fill` writes the real samples into it
        // later.
        return SoundData{SoundPort::rate, 2, std::vector<int16_t>(std::min(count, longestSound))};
    }
    void fill(std::shared_ptr<const SoundData> data) override {
        if (hearing.joinable()) return;
        // Set before the thread starts, so that `waits` asks for sound from now on.
        heard = 0;
        hearing = std::thread([this, data = std::move(data)] {
            // Nobody plays what lies after `heard`, so it may still be written.
            const std::span all(const_cast<int16_t*>(data->samples.data()), data->samples.size());
            size_t at = 0;
            hear(file, [&](std::span<const int16_t> piece) {
                // The sound may be longer than the room made for it; the last piece is cut to fit.
                piece = piece.first(std::min(piece.size(), all.size() - at));
                std::ranges::copy(piece, all.begin() + static_cast<std::ptrdiff_t>(at));
                at += piece.size();
                // Moved on only after the samples are copied: who sees the new time also finds the
                // sound up to there. `at` counts both channels, hence the half.
                heard = static_cast<float>(at / 2) / SoundPort::rate;
                return at < all.size() && !isLeft;
            });
            // However the sound ended, and also if there was none, `waits` must not hold the film
            // for it any longer.
            heard = std::numeric_limits<float>::max();
        });
    }

  private:
    void watch() {
        LibavFilm film(file);
        if (film.width == 0) {
            now = State::none;
            return;
        }
        // All this is written before `now` turns ready, so it can be read once `state` says so.
        width = film.width, height = film.height, length = film.length, rate = film.rate;
        isHeard = film.isHeard();
        std::vector<uint8_t> next(size_t{4} * static_cast<size_t>(width * height));
        picture = next;
        now = State::ready;
        for (std::unique_lock hold(lock);;) {
            // `wanted` starts at 0 and `shown` at -1, so the first picture is decoded without
            // being asked for.
            asked.wait(hold, [&] { return isLeft || wanted != shown; });
            if (isLeft) return;
            const float time = wanted;
            // Decoding goes on without the lock, so `show` does not wait for it; `next` belongs to
            // this thread alone.
            hold.unlock();
            const bool isOther = film.show(time, next);
            hold.lock();
            if (isOther) std::swap(next, picture), isNew = true;
            // The time that was asked for, not the picture's own: the same wish is then not
            // decoded twice, even when it brought nothing new.
            shown = time;
        }
    }

    File file;
    std::mutex lock;  // of what follows, up to `isNew`
    std::condition_variable asked;
    std::vector<uint8_t> picture;
    float wanted = 0;
    bool isNew = false;
    bool isHeard = false;
    std::atomic<bool> isLeft = false;
    std::atomic<State> now = State::opening;
    std::atomic<float> shown = -1, heard = std::numeric_limits<float>::max();  // seconds: how far both have come
    std::thread hearing, watching;                                             // last: they use all the others
};

struct LibavFilms final : ArrivingFilms {
    std::unique_ptr<FilmReader> open(std::span<const uint8_t> file) override {
        // The film only views the bytes, so the caller has to keep them as long as the film.
        auto film = std::make_unique<WholeFilm>(file);
        if (film->width == 0) return nullptr;
        return film;
    }
    std::shared_ptr<ArrivingFilm> arriving() override { return std::make_shared<LibavArrivingFilm>(); }
};

}  // namespace

std::unique_ptr<FilmPort> makeFilms() {
    // This level holds for the whole process, not only for these films.
    av_log_set_level(AV_LOG_ERROR);
    return std::make_unique<LibavFilms>();
}

}  // namespace engine
