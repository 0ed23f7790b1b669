/** For the benches' own pages: ends once the next frame has been drawn. */
export const nextPaint = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
