/** Fills the local storage completely. */
export function fillLocalStorage() {
  for (let size = 2 ** 22; size >= 1; ) {
    try {
      localStorage.setItem(`full${localStorage.length}`, 'x'.repeat(size))
    } catch {
      size /= 2
    }
  }
}
