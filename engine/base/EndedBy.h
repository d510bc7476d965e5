#pragma once
// What a C library has handed out, in a unique_ptr:  std::unique_ptr<zip_t, EndedBy<zip_discard>>

namespace ravo {

template <auto end>
struct EndedBy {
    template <class T>
    void operator()(T* object) const {
        end(object);
    }
};

}
