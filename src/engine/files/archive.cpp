/*
 * Reads zip archives through minizip from a file, from a buffer or from an entry of another
 * archive. A Source describes where the bytes lie, and a Cursor presents it to minizip as a file.
 * Opening an archive reads its directory once into a shared state; each open entry then borrows a
 * minizip handle from that state and returns it when done. Streams share ownership of the state,
 * so they may outlive the Archive that opened them. Paths with a "!" are split into package and
 * entry, with the last package kept open.
 */
#include "engine/files/archive.h"

#include <minizip/unzip.h>

#include <cstring>
#include <filesystem>
#include <mutex>
#include <unordered_map>

namespace engine {

namespace {

// Where an archive's bytes lie: a stretch of a file or of a buffer.
struct Source {
    explicit Source(FileStream file) : File(std::make_shared<FileStream>(std::move(file))), Length(File->Length()) {}
    explicit Source(std::vector<uint8_t> buffer)
        : Buffer(std::make_shared<std::vector<uint8_t>>(std::move(buffer))), Length(Buffer->size()) {}

    // Positions count from the start of this stretch. With a length of 100, a block of 64 at
    // position 90 is cut to 10 bytes, and a position at or past the end reads nothing.
    size_t ReadAt(int64_t position, std::span<uint8_t> block) const {
        int64_t left = position < Length ? Length - position : 0;
        block = block.first(std::min<int64_t>(block.size(), left));
        if (File) return File->ReadAt(Start + position, block);
        std::copy_n(Buffer->begin() + Start + position, block.size(), block.begin());
        return block.size();
    }

    // The copy shares ownership of the file or buffer, so a part keeps its bytes alive after the
    // archive around it is gone. Start adds up over nested parts.
    Source Part(int64_t start, int64_t length) const {
        Source part = *this;
        part.Start += start;
        part.Length = std::min(length, Length - start);
        return part;
    }

    // File and Buffer must stay declared before Length, since the constructors take the length
    // from them and members are initialized in order of declaration.
    std::shared_ptr<const FileStream> File;
    std::shared_ptr<const std::vector<uint8_t>> Buffer;
    int64_t Start = 0;
    int64_t Length = 0;
};

// A source as minizip reads it. The buffer is for the directory, which minizip reads byte by byte.
class Cursor {
 public:
    explicit Cursor(const Source& source) : m_Source(source) {}

    // Cursors refer to the source rather than copy it, so it must stay in place for as long as a
    // handle made from these functions is in use.
    static zlib_filefunc64_def Functions(const Source& source) {
        return {
            .zopen64_file = [](void* source, const void*, int) -> void* {
                return new Cursor(*static_cast<const Source*>(source));
            },
            .zread_file = [](void*, void* cursor, void* to, uLong size) -> uLong {
                return static_cast<Cursor*>(cursor)->Read({static_cast<uint8_t*>(to), size});
            },
            .zwrite_file = nullptr,
            .ztell64_file = [](void*, void* cursor) -> ZPOS64_T { return static_cast<Cursor*>(cursor)->m_Position; },
            .zseek64_file = [](void*, void* cursor, ZPOS64_T offset, int origin) -> long {
                return static_cast<Cursor*>(cursor)->Seek(offset, origin);
            },
            .zclose_file = [](void*, void* cursor) -> int {
                delete static_cast<Cursor*>(cursor);
                return 0;
            },
            // minizip asks only after a read that fell short; without this error the missing bytes would count as
            // zeros.
            .zerror_file = [](void*, void*) -> int { return 1; },
            .opaque = const_cast<Source*>(&source)};
    }

 private:
    // Copies across block borders: 10 bytes at position 16380 take 4 from the first block and 6
    // from the next. A count below the request means the end or a failed read.
    size_t Read(std::span<uint8_t> block) {
        size_t count = 0;
        while (count < block.size() && Fill()) {
            size_t offset = m_Position - m_BufferStart;
            size_t part = std::min(block.size() - count, m_BufferLength - offset);
            std::copy_n(m_Buffer.begin() + offset, part, block.begin() + count);
            m_Position += part;
            count += part;
        }
        return count;
    }

    // Whether the buffer holds the byte at the position; not so at the end or when reading fails.
    bool Fill() {
        if (m_Position >= m_BufferStart && m_Position - m_BufferStart < int64_t(m_BufferLength)) return true;
        // Whole blocks, since the directory is looked for backwards from the end.
        m_BufferStart = m_Position - m_Position % int64_t(m_Buffer.size());
        // Cleared before reading, so that after an error the old bytes don't pass for those of the
        // new block.
        m_BufferLength = 0;
        try {
            m_BufferLength = m_Source.ReadAt(m_BufferStart, m_Buffer);
        } catch (const FileError&) {  // the error must not pass through minizip
        }
        return m_Position - m_BufferStart < int64_t(m_BufferLength);
    }

    // The position just past the last byte is allowed, as minizip goes there to learn the size. A
    // refused seek leaves the position as it was; the buffer is left alone, since Fill checks
    // whether it still fits.
    long Seek(int64_t offset, int origin) {
        if (origin == ZLIB_FILEFUNC_SEEK_CUR) offset += m_Position;
        if (origin == ZLIB_FILEFUNC_SEEK_END) offset += m_Source.Length;
        if (offset < 0 || offset > m_Source.Length) return -1;
        m_Position = offset;
        return 0;
    }

    const Source& m_Source;
    int64_t m_Position = 0;
    int64_t m_BufferStart = 0;
    size_t m_BufferLength = 0;
    std::array<uint8_t, 16384> m_Buffer;
};

struct CloseHandle {
    void operator()(unzFile file) const { unzClose(file); }
};
using Handle = std::unique_ptr<void, CloseHandle>;

// A size of all ones stands in full among the entry's extra fields, which Debian's minizip overlooks.
void TakeLargeSizes(unz_file_info64& info, std::span<const uint8_t> extra) {
    constexpr uint64_t LargeSizes = 1;
    auto take = [](std::span<const uint8_t>& bytes, size_t width) {
        uint64_t number = 0;
        // A number that is cut off is made from the bytes there are. Since take then uses up at
        // least one byte of a rest that isn't empty, the loop below ends on damaged fields too.
        width = std::min(width, bytes.size());
        // The lowest byte comes first: 10 00 in hexadecimal is 16.
        for (size_t i = 0; i < width; ++i) number |= uint64_t(bytes[i]) << 8 * i;
        bytes = bytes.subspan(width);
        return number;
    };
    while (!extra.empty()) {
        uint64_t kind = take(extra, 2), length = take(extra, 2);
        auto field = extra.first(std::min<size_t>(length, extra.size()));
        extra = extra.subspan(field.size());
        if (kind != LargeSizes) continue;
        // The order matters: the field holds just the sizes that are all ones in the directory,
        // the unpacked one first. If only the packed size is, the first 8 bytes belong to it.
        for (ZPOS64_T* size : {&info.uncompressed_size, &info.compressed_size}) {
            if (*size == UINT32_MAX) *size = take(field, 8);
        }
    }
}

}  // namespace

// minizip's handle reads one entry at a time, so every open entry has its own; idle ones are kept for the next.
struct Archive::State {
    State(const std::string& name, Source source);

    // Opens a new handle when none is idle, so there are as many as entries were open at once.
    Handle TakeHandle() const {
        std::lock_guard lock(m_Mutex);
        if (m_Idle.empty()) return OpenHandle();
        Handle handle = std::move(m_Idle.back());
        m_Idle.pop_back();
        return handle;
    }

    void GiveBack(Handle handle) const {
        std::lock_guard lock(m_Mutex);
        m_Idle.push_back(std::move(handle));
    }

    std::string Name;
    Source Bytes;
    std::vector<ArchiveEntry> Entries;
    std::unordered_map<std::string_view, const ArchiveEntry*> ByName;

 private:
    Handle OpenHandle() const {
        auto functions = Cursor::Functions(Bytes);
        Handle handle(unzOpen2_64(Name.c_str(), &functions));
        if (!handle) throw FileError(Name, "this is no zip archive, or a damaged one");
        return handle;
    }
    ArchiveEntry ReadEntry(unzFile file) const;

    mutable std::mutex m_Mutex;
    mutable std::vector<Handle> m_Idle;
};

Archive::State::State(const std::string& name, Source source) : Name(name), Bytes(std::move(source)) {
    Handle handle = OpenHandle();
    unz_global_info64 info;
    unzGetGlobalInfo64(handle.get(), &info);
    // An empty archive has no first file to go to, so it counts as having reached the end of the
    // list.
    int result = info.number_entry == 0 ? UNZ_END_OF_LIST_OF_FILE : unzGoToFirstFile(handle.get());
    for (; result == UNZ_OK; result = unzGoToNextFile(handle.get())) Entries.push_back(ReadEntry(handle.get()));
    // The walk has to stop at the end of the list; another result means that the directory broke
    // off.
    if (result != UNZ_END_OF_LIST_OF_FILE) throw FileError(Name, "the archive's directory is damaged");
    // Filled once Entries is complete, because a growing vector would move the names and entries
    // that the map points to. Of entries with the same name, the first is the one that is found.
    for (const auto& entry : Entries) ByName.emplace(entry.Name, &entry);
    GiveBack(std::move(handle));
}

ArchiveEntry Archive::State::ReadEntry(unzFile file) const {
    unz_file_info64 info;
    unz64_file_pos position;
    // A zip directory stores these lengths in 16 bits, so 65536 bytes hold the longest name and
    // extra fields.
    char name[65536];
    uint8_t extra[65536];
    bool isRead = unzGetCurrentFileInfo64(file, &info, name, sizeof name, extra, sizeof extra, nullptr, 0) == UNZ_OK;
    if (isRead) TakeLargeSizes(info, std::span(extra, info.size_file_extra));
    // The order guards info, which is filled only if the read succeeded. A name with a zero byte
    // inside is refused, as are sizes that don't fit the signed numbers of ArchiveEntry.
    if (!isRead || unzGetFilePos64(file, &position) != UNZ_OK || memchr(name, 0, info.size_filename) ||
        info.uncompressed_size > INT64_MAX || info.compressed_size > INT64_MAX) {
        throw FileError(Name, "the archive's directory is damaged");
    }
    std::string text(name, info.size_filename);
    bool isFolder = text.ends_with('/');
    return {std::move(text),
            isFolder,
            int64_t(info.uncompressed_size),
            int64_t(info.compressed_size),
            position.pos_in_zip_directory,
            position.num_of_file};
}

// One open entry with its borrowed handle. If the constructor throws, the destructor doesn't run:
// the handle is closed instead of going back to the idle ones.
struct ArchiveStream::State {
    State(std::shared_ptr<const Archive::State> archive, const ArchiveEntry& entry)
        : m_Archive(std::move(archive)), m_Handle(m_Archive->TakeHandle()), m_Entry(entry) {
        unz64_file_pos position{entry.Position, entry.Index};
        unz_file_info64 info;
        if (unzGoToFilePos64(m_Handle.get(), &position) != UNZ_OK ||
            unzGetCurrentFileInfo64(m_Handle.get(), &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK) {
            Fail("the archive's directory is damaged");
        }
        if (info.flag & 1) Fail("the entry is protected by a password; only open ones can be read");
        if (unzOpenCurrentFile(m_Handle.get()) != UNZ_OK) Fail("the entry is damaged, or packed in an unknown way");
        m_ExpectedChecksum = info.crc;
        m_IsPacked = info.compression_method != 0;
    }

    ~State() {
        // The entry must be closed before the handle goes back, or the next borrower would get one
        // with an entry still open.
        unzCloseCurrentFile(m_Handle.get());
        m_Archive->GiveBack(std::move(m_Handle));
    }

    // Returns 0 at the end of the entry. Length and checksum are compared on that last call, so a
    // caller has to read until 0 to have the data checked: 10 bytes in blocks of 4 come as 4, 4,
    // 2, 0.
    size_t Read(std::span<uint8_t> block) {
        if (m_Ended || block.empty()) return 0;
        // minizip returns the count as an int, hence the upper bound. Nothing is asked for beyond
        // the announced length.
        int64_t wanted = std::min<int64_t>({std::ssize(block), m_Entry.Length - m_Count, INT32_MAX});
        int count = wanted > 0 ? unzReadCurrentFile(m_Handle.get(), block.data(), unsigned(wanted)) : 0;
        if (count < 0) Fail("the entry's data is damaged");
        m_Count += count;
        m_Checksum = crc32(m_Checksum, block.data(), unsigned(count));
        m_Ended = count == 0;
        if (m_Ended && (m_Count != m_Entry.Length || m_Checksum != m_ExpectedChecksum))
            Fail("the entry's data is damaged");
        return count;
    }

    // Memory grows with what is really there, whatever length the entry announces, and keeps a proportion to the
    // archive.
    std::vector<uint8_t> ReadAll() {
        constexpr int64_t MostAtFirst = 1 << 20, AlwaysAllowed = 64 << 20, GreatestGrowth = 50;
        // An archive of 1 MiB may hold an entry of up to 64 + 50 = 114 MiB.
        int64_t most = AlwaysAllowed + GreatestGrowth * m_Archive->Bytes.Length;
        if (m_Entry.Length > most) Fail(fmt::format("expected at most {} bytes, found {}", most, m_Entry.Length));
        // The extra byte leaves room for the read that finds the end. Without it a full vector
        // would double for nothing, and an empty entry would pass an empty block, for which Read
        // returns before its check.
        std::vector<uint8_t> bytes(std::min(m_Entry.Length, MostAtFirst) + 1);
        for (size_t size = 0;;) {
            size_t count = Read(std::span(bytes).subspan(size));
            if (count == 0) return bytes.resize(size), bytes;
            size += count;
            if (size == bytes.size()) bytes.resize(2 * size);
        }
    }

    // The entry as an archive inside the archive: in place if it lies there unpacked.
    Source AsSource() {
        // Must come before the first Read, since minizip's position moves on with the data. The
        // bytes are used where they lie, without the checksum test that ReadAll brings.
        if (!m_IsPacked) return m_Archive->Bytes.Part(unzGetCurrentFileZStreamPos64(m_Handle.get()), m_Entry.Length);
        return Source(ReadAll());
    }

 private:
    [[noreturn]] void Fail(const std::string& reason) const {
        throw FileError(m_Archive->Name + "!" + m_Entry.Name, reason);
    }

    // Declared before the handle, which is taken from this archive and whose cursor refers to its
    // bytes.
    std::shared_ptr<const Archive::State> m_Archive;
    Handle m_Handle;
    const ArchiveEntry m_Entry;
    int64_t m_Count = 0;
    uLong m_Checksum = 0, m_ExpectedChecksum = 0;
    bool m_IsPacked = false;
    bool m_Ended = false;
};

ArchiveStream::ArchiveStream(std::unique_ptr<State> state) : m_State(std::move(state)) {}
// The move and the destructor are defined here, where State is complete, as deleting it through
// the unique pointer requires.
ArchiveStream::ArchiveStream(ArchiveStream&&) noexcept = default;
ArchiveStream::~ArchiveStream() = default;

size_t ArchiveStream::Read(std::span<uint8_t> block) {
    return m_State->Read(block);
}

Archive::Archive(const std::string& path, std::string_view password) {
    if (!password.empty()) throw FileError(path, "archives that are protected by a password can't be read");
    if (auto inner = PackagePath::Parse(path)) {
        const ArchiveEntry* entry = inner->Package.Find(inner->Name);
        if (!entry) throw FileError(path, "there is no such entry in the archive");
        // The temporary stream lasts until the new state is built, then returns its handle to the
        // outer archive. The source keeps the shared bytes alive by itself.
        m_State = std::make_shared<State>(path, ArchiveStream::State(inner->Package.m_State, *entry).AsSource());
    } else {
        m_State = std::make_shared<State>(path, Source(FileStream(path, FileStream::Mode::Read)));
    }
}

Archive::Archive(std::vector<uint8_t> bytes, const std::string& name)
    : m_State(std::make_shared<State>(name, Source(std::move(bytes)))) {}

const std::vector<ArchiveEntry>& Archive::Entries() const {
    return m_State->Entries;
}

// The pointer leads into the shared state and holds as long as an archive or stream keeps that
// state.
const ArchiveEntry* Archive::Find(std::string_view name) const {
    auto found = m_State->ByName.find(name);
    return found == m_State->ByName.end() ? nullptr : found->second;
}

ArchiveStream Archive::Open(const ArchiveEntry& entry) const {
    return ArchiveStream(std::make_unique<ArchiveStream::State>(m_State, entry));
}

std::vector<uint8_t> Archive::Read(const ArchiveEntry& entry) const {
    return ArchiveStream::State(m_State, entry).ReadAll();
}

// Tells whether the name leaves its starting folder at some step, not just at the end: "../a"
// does, as does "a/../../b" with depths 1, 0, -1, while "a/../b" does not. Both kinds of slash
// separate steps.
bool ArchiveEntry::LeadsOut() const {
    // Names from the root, and names with a drive letter such as "C:", don't start from the folder
    // at all.
    if (Name.starts_with('/') || Name.starts_with('\\') || Name.find(':') == 1) return true;
    int depth = 0;
    for (size_t start = 0; start <= Name.size();) {
        size_t end = std::min(Name.find_first_of("/\\", start), Name.size());
        std::string_view step = std::string_view(Name).substr(start, end - start);
        if (step == "..")
            --depth;
        else if (!step.empty() && step != ".")
            ++depth;
        if (depth < 0) return true;
        start = end + 1;
    }
    return false;
}

// Reading the directory of a large package takes milliseconds, so the last one stays open until its file changes.
static Archive OpenPackage(const std::string& path) {
    static std::mutex mutex;
    static std::optional<Archive> package;
    static std::tuple<std::string, std::filesystem::file_time_type, uintmax_t> opened;

    // Held while the package is opened. That path names an existing file, so the constructor's own
    // call to Parse returns before it could come here and wait for the same lock.
    std::lock_guard lock(mutex);
    std::error_code error;
    std::tuple file(path, std::filesystem::last_write_time(path, error), std::filesystem::file_size(path, error));
    if (!package || opened != file) {
        package = Archive(path);
        // Set after the package, so that a failed opening leaves the old package paired with its
        // own path, time and size.
        opened = file;
    }
    // The copy shares the package's state, so callers keep theirs when another package takes its
    // place here.
    return *package;
}

std::optional<PackagePath> PackagePath::Parse(const std::string& path) {
    std::error_code error;
    size_t mark = path.find('!');
    // A file that really has this path goes before reading the "!" as a mark.
    if (mark == std::string::npos || std::filesystem::exists(path, error)) return std::nullopt;
    // Takes the first "!" that has a regular file before it: in "a!b.zip!/c/d.txt", if "a" is no
    // file, the package is "a!b.zip" and the name "c/d.txt". Further marks stay part of the name.
    while (!std::filesystem::is_regular_file(path.substr(0, mark), error)) {
        mark = path.find('!', mark + 1);
        if (mark == std::string::npos) return std::nullopt;
    }
    size_t name = path.find_first_not_of('/', mark + 1);
    return PackagePath{OpenPackage(path.substr(0, mark)), name == std::string::npos ? "" : path.substr(name)};
}

}  // namespace engine
