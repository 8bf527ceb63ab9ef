#pragma once
// Turns the data that people write into the package that the running game reads.
//
// A new kind of data joins with a function that adds its files, and a line in `pack`.
#include <set>
#include <span>
#include <string>

/// The package while it is written. Files that are the same as before are left alone, so that whoever depends on them
/// has nothing to do.
class PackageWriter {
  public:
    explicit PackageWriter(const std::string& to);
    /// By its path in the game's data. Throws std::runtime_error when it cannot be written.
    void add(const std::string& path, std::span<const uint8_t> bytes);
    /// Compressed.
    void addPacked(const std::string& path, std::span<const uint8_t> bytes);
    /// A file of data/ as it is. One that does not exist is passed over.
    void copy(const std::string& path);
    /// Removes what nobody has added this time.
    void finish();

    size_t written() const { return changed; }
    size_t size() const { return paths.size(); }

  private:
    std::string folder;
    std::set<std::string> paths;
    size_t changed = 0;
};

/// Packs data/ into a folder that `openPackage` takes.
void pack(PackageWriter& package);
