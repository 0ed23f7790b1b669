const GAP = 3

/**
 * Returns the indices of the tabs that fit into the strip. The selected one is always included. After the first tab
 * that does not fit, no other is included.
 */
export function findFittingTabs(widths: number[], selected: number, available: number, moreWidth: number): number[] {
  const indices = [...widths.keys()]
  if (widths.reduce((sum, width) => sum + width + GAP, -GAP) <= available) return indices
  let used = (widths[selected] ?? 0) + GAP + moreWidth
  return indices.filter((index) => {
    if (index === selected) return true
    used += (widths[index] ?? 0) + GAP
    return used <= available
  })
}
