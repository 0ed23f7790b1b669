const GAP = 3

/**
 * Returns the indices of the tabs to show: the selected tab, and the other tabs from the left until one does not fit.
 */
export function findFittingTabs(
  widths: number[],
  selectedIndex: number,
  availableWidth: number,
  moreButtonWidth: number,
): number[] {
  const indices = [...widths.keys()]
  if (widths.reduce((sum, width) => sum + width + GAP, -GAP) <= availableWidth) return indices
  let used = (widths[selectedIndex] ?? 0) + GAP + moreButtonWidth
  return indices.filter((index) => {
    if (index === selectedIndex) return true
    used += (widths[index] ?? 0) + GAP
    return used <= availableWidth
  })
}
