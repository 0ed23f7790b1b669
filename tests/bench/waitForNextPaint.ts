/** Resolves when the next frame is painted. For the pages of the benchmarks. */
export const waitForNextPaint = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
