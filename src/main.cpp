#include <cstdio>

int main() {
    std::puts("There is nothing to show yet.");
    return 0;
}
