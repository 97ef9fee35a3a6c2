// Many datagrams in one system call. ENet makes a call for each, which was a third of a full server's work.
#pragma once

#include <memory>

namespace engine {

class DatagramBatch {
public:
    DatagramBatch();
    ~DatagramBatch();

    /// While it lives, all that ENet sends and receives on this thread goes through the batch. What has gathered is
    /// sent at its end.
    class Use {
    public:
        explicit Use(DatagramBatch& batch);
        ~Use();
        Use(const Use&) = delete;
    };

    struct Buffers;

private:
    std::unique_ptr<Buffers> _buffers;
};

}  // namespace engine
