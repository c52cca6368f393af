// The texts that go over an open web socket; both of its ends use this. Everything happens on the thread of its
// io_context. Include it only where sockets are opened: the library behind it takes long to compile.
#pragma once

#include <boost/asio/post.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include <deque>

#include "engine/device/WebSocket.h"

namespace kelvrax::engine {

// Carries texts over a web socket from the finished handshake to the end. Send and Close may be
// called from any thread, as they only post work to the socket's executor, where the state is kept
// without a lock. Begin starts a chain of reads, each starting the next; writes form a queue in
// waiting_, with one under way at a time. Every way out leads to End, which acts once: it closes
// the socket, tells the waiting texts that they weren't sent and calls `closed`. Pending handlers
// hold a shared pointer, so the object must be owned by one.
template <class Stream>
class WebTalk : public TextLink, public std::enable_shared_from_this<WebTalk<Stream>> {
public:
    using Error = boost::system::error_code;

    template <class... A>
    explicit WebTalk(A&&... stream) : socket_(std::forward<A>(stream)...) {
        socket_.read_message_max(LongestText);
    }

    std::function<void(std::string text)> received;
    std::function<void(int code, std::string reason)> closed;  // once, at the end

    void Begin() {  // when the handshake is done
        open_ = true;
        Read();
    }
    void Send(std::string text, std::function<void(bool)> done = {}) override {
        const auto sent = std::make_shared<Waiting>(std::move(text), std::move(done));
        Post([sent](WebTalk& self) {
            if (!self.open_) return sent->Tell(false);
            self.waiting_.push_back(sent);
            // With more than one waiting, a write is under way already, and its handler goes on
            // with the next.
            if (self.waiting_.size() == 1) self.Write();
        });
    }
    void Close(int code, std::string reason) override {
        Post([code, reason = std::move(reason)](WebTalk& self) {
            if (self.reason_.code) return;  // it is closing already
            // Before the handshake is done there is nobody to take leave of, so the socket is
            // simply closed with the given code.
            if (!std::exchange(self.open_, false)) return self.End(code, reason);
            self.reason_ = {static_cast<boost::beast::websocket::close_code>(code), reason};
            self.socket_.async_close(self.reason_, [self = self.shared_from_this()](Error) { self->End(Error()); });
        });
    }

protected:
    // Finds the code to report: this end's own if it closed, else the other's if it said goodbye,
    // else Lost. A goodbye without a code becomes NoCode.
    void End(Error error) {
        const auto& reason = reason_.code ? reason_ : socket_.reason();
        const bool said = reason_.code || error == boost::beast::websocket::error::closed;
        if (!said) return End(WebSocket::Lost, error.message());
        End(reason.code ? static_cast<int>(reason.code) : WebSocket::NoCode, std::string(reason.reason.c_str()));
    }
    void End(int code, const std::string& reason) {
        if (std::exchange(over_, true)) return;
        open_ = false;
        Error ignored;
        boost::beast::get_lowest_layer(socket_).socket().close(ignored);
        // The queue is emptied first; the handler of a write still under way finds it empty and
        // doesn't tell its text a second time.
        for (const auto& text : std::exchange(waiting_, {})) text->Tell(false);
        // Dropping both callbacks frees what they captured, even while somebody still holds this
        // object.
        received = nullptr;
        if (const auto tell = std::exchange(closed, nullptr)) tell(code, reason);
    }
    bool Over() const { return over_; }

    boost::beast::websocket::stream<Stream> socket_;

private:
    // In bytes, 1048576. A longer message makes the read fail, and that ends the connection.
    static constexpr std::size_t LongestText = 1 << 20;
    struct Waiting {
        std::string text;
        std::function<void(bool)> done;
        Waiting(std::string text, std::function<void(bool)> done) : text(std::move(text)), done(std::move(done)) {}
        void Tell(bool sent) const {
            if (done) done(sent);
        }
    };

    template <class F>
    void Post(F work) {
        // Holding `self` keeps the object alive until the work has run.
        boost::asio::post(socket_.get_executor(),
                          [self = this->shared_from_this(), work = std::move(work)]() mutable { work(*self); });
    }
    void Read() {
        socket_.async_read(buffer_, [self = this->shared_from_this()](Error error, std::size_t) {
            if (error) {
                if (!self->reason_.code) self->End(error);  // else the closing ends it
                return;
            }
            const std::string text = boost::beast::buffers_to_string(self->buffer_.data());
            // async_read appends to the buffer, so without this the next text would begin with the
            // last one.
            self->buffer_.clear();
            if (self->received) self->received(text);
            self->Read();
        });
    }
    void Write() {
        // The write only refers to the text's memory, so its handler keeps `sent` until it is
        // through, also when End has emptied the queue.
        const std::shared_ptr<Waiting> sent = waiting_.front();
        socket_.text(true);
        socket_.async_write(boost::asio::buffer(sent->text),
                            [sent, self = this->shared_from_this()](Error error, std::size_t) {
                                if (self->waiting_.empty()) return;  // it was told already
                                self->waiting_.pop_front();
                                sent->Tell(!error);
                                if (!self->waiting_.empty()) self->Write();
                            });
    }

    boost::beast::flat_buffer buffer_;
    std::deque<std::shared_ptr<Waiting>> waiting_;  // the first is being sent
    boost::beast::websocket::close_reason reason_;  // that this end gave
    bool open_ = false, over_ = false;
};

}  // namespace kelvrax::engine
