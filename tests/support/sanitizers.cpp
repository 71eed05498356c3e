// What the sanitizers must know of the libraries that the tests run on.
#if defined(__SANITIZE_ADDRESS__) || defined(__clang__)

// A driver that stays loaded keeps its memory within reach; unloaded, it leaves leaks that no name can be put to.
extern "C" int dlclose(void*) {
    return 0;
}

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"
           "leak:libEGL\n"
           "leak:libGL\n"
           "leak:libgallium\n"
           "leak:libLLVM\n";
}

#endif
