// Handles to things that can be destroyed at any time. Keep these across frames, never raw pointers.
#pragma once

#include <cstdint>

// A thing with identity: from its destruction on, every handle to it reads as empty.
class Tracked {
  public:
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked() { Forget(); }

    struct Key {
        std::uint32_t slot = 0;
        std::uint32_t generation = 0;
        friend bool operator==(Key, Key) = default;
    };
    static Tracked* Find(Key key);
    Key TrackedKey() const { return key; }

  protected:
    Tracked();
    void Forget();

  private:
    Key key;
};

template <class T>
class Handle {
  public:
    Handle() = default;
    Handle(T* target) : key(target ? target->TrackedKey() : Tracked::Key{}) {}
    Handle(T& target) : key(target.TrackedKey()) {}

    T* Get() const { return static_cast<T*>(Tracked::Find(key)); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Tracked::Find(key) != nullptr; }
    friend bool operator==(const Handle& a, const Handle& b) { return Tracked::Find(a.key) == Tracked::Find(b.key); }

  private:
    Tracked::Key key;
};
