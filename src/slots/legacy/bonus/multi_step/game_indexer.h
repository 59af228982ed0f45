#pragma once

namespace client::legacy {

// A cursor over an array. It stands before the first element until it is moved.
template <class T>
class GameIndexer {
 public:
  explicit GameIndexer(std::vector<T> elements) : Array(std::move(elements)) {}

  int Getposition() const { return position; }
  T& Current() { return Array.at(position); }
  T& operator[](size_t index) { return Array.at(index); }
  auto begin() const { return Array.begin(); }
  auto end() const { return Array.end(); }

  // After the last element it returns false, and starts again before the first.
  bool MoveNext() {
    if (++position == std::ssize(Array)) Reset();
    return position >= 0;
  }
  void Reset() { position = -1; }
  // Replaces the elements with so many empty ones.
  void MyList(size_t size) {
    Array.assign(size, T());
    Reset();
  }

 private:
  std::vector<T> Array;
  int position = -1;
};

}  // namespace client::legacy
