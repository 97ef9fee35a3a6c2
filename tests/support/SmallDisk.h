// A disk that a test can fill, mounted on a folder for this process and its future children only.
#pragma once

#include <filesystem>

namespace engine::test {

class SmallDisk {
public:
    SmallDisk(std::filesystem::path folder, size_t bytes);
    SmallDisk(const SmallDisk&) = delete;
    ~SmallDisk();

    /// False where the system does not allow it.
    bool IsMounted() const { return _isMounted; }
    void Fill() const;
    void MakeRoom() const { remove(Ballast()); }

private:
    std::filesystem::path Ballast() const { return _folder / "ballast"; }

    std::filesystem::path _folder;
    bool _isMounted;
};

}  // namespace engine::test
