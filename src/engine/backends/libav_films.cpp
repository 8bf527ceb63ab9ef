#include "engine/backends/libav_films.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cstring>

namespace engine {
namespace {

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

/// A file in memory, and the one kind of stream in it that somebody wants.
class Stream {
  public:
    Stream(std::span<const uint8_t> file, AVMediaType kind) : source{file} {
        constexpr int blockSize = 1 << 16;
        io.reset(
            avio_alloc_context(static_cast<uint8_t*>(av_malloc(blockSize)), blockSize, 0, this, read, nullptr, seek));
        AVFormatContext* opened = avformat_alloc_context();
        if (!opened || !io) {
            avformat_free_context(opened);
            return;
        }
        opened->pb = io.get();
        if (avformat_open_input(&opened, nullptr, nullptr, nullptr) < 0) return;  // which frees it
        format.reset(opened);
        if (avformat_find_stream_info(opened, nullptr) < 0) return;
        const AVCodec* codec = nullptr;
        const int number = av_find_best_stream(opened, kind, -1, -1, &codec, 0);
        if (number < 0) return;
        decoder.reset(avcodec_alloc_context3(codec));
        if (!decoder || avcodec_parameters_to_context(decoder.get(), opened->streams[number]->codecpar) < 0) return;
        if (avcodec_open2(decoder.get(), codec, nullptr) == 0) chosen = opened->streams[number];
    }
    Stream(const Stream&) = delete;

    explicit operator bool() const { return chosen != nullptr; }
    /// The next frame; null at the end, and where the file is broken.
    const AVFrame* next() {
        for (;;) {
            const int state = avcodec_receive_frame(decoder.get(), frame.get());
            if (state == 0) return frame.get();
            if (state != AVERROR(EAGAIN) || isOver) return nullptr;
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
        avcodec_flush_buffers(decoder.get());
        isOver = false;
    }
    double seconds(int64_t ticks) const { return static_cast<double>(ticks) * av_q2d(chosen->time_base); }

  private:
    static int read(void* self, uint8_t* into, int size) {
        auto& [bytes, at] = static_cast<Stream*>(self)->source;
        const size_t count = std::min(static_cast<size_t>(size), bytes.size() - at);
        if (count == 0) return AVERROR_EOF;
        std::memcpy(into, bytes.data() + at, count);
        at += count;
        return static_cast<int>(count);
    }
    static int64_t seek(void* self, int64_t offset, int from) {
        auto& [bytes, at] = static_cast<Stream*>(self)->source;
        const auto size = static_cast<int64_t>(bytes.size());
        if (from & AVSEEK_SIZE) return size;
        const int64_t start = from == SEEK_CUR ? static_cast<int64_t>(at) : from == SEEK_END ? size : 0;
        at = static_cast<size_t>(std::clamp<int64_t>(start + offset, 0, size));
        return static_cast<int64_t>(at);
    }

    struct Source {
        std::span<const uint8_t> bytes;
        size_t at = 0;
    } source;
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

class LibavFilm final : public FilmReader {
  public:
    explicit LibavFilm(std::span<const uint8_t> file) : file(file), pictures(file, AVMEDIA_TYPE_VIDEO) {
        if (!pictures) return;
        const AVCodecContext& decoder = *pictures.decoder;
        if (decoder.width < 1 || decoder.height < 1 || int64_t{decoder.width} * decoder.height > mostPixels) return;
        width = decoder.width, height = decoder.height;
        const AVRational frequency = pictures.chosen->avg_frame_rate;
        if (frequency.num > 0 && frequency.den > 0) rate = static_cast<float>(av_q2d(frequency));
        length = static_cast<float>(pictures.seconds(std::max<int64_t>(pictures.chosen->duration, 0)));
        if (length <= 0) length = static_cast<float>(std::max<int64_t>(pictures.chosen->nb_frames, 1)) / rate;
    }

    bool show(float time, std::span<uint8_t> rgba) override {
        if (rgba.size() < size_t{4} * static_cast<size_t>(width * height)) return false;
        if (time < shown - 0.5f / rate) pictures.rewind(), shown = -1, isOver = false;
        bool isNew = false;
        while (!isOver && time >= shown + 1 / rate) {  // who comes late skips pictures
            const AVFrame* const frame = pictures.next();
            isOver = !frame;
            if (isOver) break;
            av_frame_unref(latest.get());
            isNew = av_frame_ref(latest.get(), frame) == 0;
            shown = static_cast<float>(pictures.seconds(std::max<int64_t>(frame->best_effort_timestamp, 0)));
        }
        return isNew && convert(*latest, rgba);
    }

    std::optional<SoundData> sound() override {
        Stream heard(file, AVMEDIA_TYPE_AUDIO);
        if (!heard) return {};
        AVCodecContext& decoder = *heard.decoder;
        AVChannelLayout stereo;
        av_channel_layout_default(&stereo, 2);
        SwrContext* made = nullptr;
        const int isReady = swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, SoundPort::rate, &decoder.ch_layout,
                                                decoder.sample_fmt, decoder.sample_rate, 0, nullptr);
        const Owned<SwrContext> sampler(made);
        if (isReady < 0 || swr_init(made) < 0) return {};
        SoundData data{SoundPort::rate, 2, {}};
        while (const AVFrame* const frame = heard.next()) {
            const size_t before = data.samples.size();
            const int room = swr_get_out_samples(made, frame->nb_samples);
            if (room < 0 || before > longestSound) break;
            data.samples.resize(before + 2 * static_cast<size_t>(room));
            auto* into = reinterpret_cast<uint8_t*>(data.samples.data() + before);
            const int count =
                swr_convert(made, &into, room, const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
            data.samples.resize(before + 2 * static_cast<size_t>(std::max(count, 0)));
        }
        return data;
    }

  private:
    bool convert(const AVFrame& frame, std::span<uint8_t> rgba) {
        scaler.reset(sws_getCachedContext(scaler.release(), frame.width, frame.height,
                                          static_cast<AVPixelFormat>(frame.format), width, height, AV_PIX_FMT_RGBA,
                                          SWS_BILINEAR, nullptr, nullptr, nullptr));
        const int row = 4 * width;
        uint8_t* const into[] = {rgba.data() + size_t{4} * static_cast<size_t>(width * (height - 1))};
        const int step[] = {-row};  // the bottom row comes first
        return scaler && sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, into, step) > 0;
    }

    std::span<const uint8_t> file;
    Stream pictures;
    Owned<SwsContext> scaler;
    Owned<AVFrame> latest{av_frame_alloc()};
    float shown = -1;  // the time of the last picture
    bool isOver = false;
};

struct LibavFilms final : FilmPort {
    std::unique_ptr<FilmReader> open(std::span<const uint8_t> file) override {
        auto film = std::make_unique<LibavFilm>(file);
        if (film->width == 0) return nullptr;
        return film;
    }
};

}  // namespace

std::unique_ptr<FilmPort> makeFilms() {
    av_log_set_level(AV_LOG_ERROR);
    return std::make_unique<LibavFilms>();
}

}  // namespace engine
