const GAP = 3

/** The places of the tabs that stay in the strip. The selected one always does; once one does not fit, no later one does. */
export function fittingTabs(widths: number[], selected: number, available: number, moreWidth: number): number[] {
  const indices = [...widths.keys()]
  if (widths.reduce((sum, width) => sum + width + GAP, -GAP) <= available) return indices
  let used = (widths[selected] ?? 0) + GAP + moreWidth
  return indices.filter((index) => {
    if (index === selected) return true
    used += (widths[index] ?? 0) + GAP
    return used <= available
  })
}
