import { useLayoutEffect, useRef, useState } from 'react'
import { keepSelectedVisible } from '../lists/keepSelectedVisible.ts'
import { shadeScrollEdges } from '../lists/shadeScrollEdges.ts'
import { findFittingTabs } from './findFittingTabs.ts'

const MARGIN = 8
const DEFAULT_MORE_BUTTON_WIDTH = 76

/**
 * Decides which tabs of a strip are visible: those that fit or, if `overflow` is "scroll", all. Attach `ruler` to a
 * hidden copy of all tabs and the "more" button, whose widths are measured. `labelsKey` must change when the text of a
 * tab changes.
 */
export function useVisibleTabs(overflow: 'menu' | 'scroll', count: number, selectedIndex: number, labelsKey: string) {
  const strip = useRef<HTMLDivElement>(null)
  const ruler = useRef<HTMLDivElement>(null)
  const [fitting, setFitting] = useState<number[]>([])

  // Do not measure after every render. Each time, the browser would lay out the whole page, and typing would become
  // slow.
  useLayoutEffect(() => {
    const [box, copy] = [strip.current, ruler.current]
    if (!box || !copy) return
    const measure = () => {
      const widths = [...copy.children].map((tab) => (tab as HTMLElement).offsetWidth)
      const moreButtonWidth = widths[count] || DEFAULT_MORE_BUTTON_WIDTH
      const next = findFittingTabs(
        widths.slice(0, count),
        Math.max(0, selectedIndex),
        box.clientWidth - MARGIN,
        moreButtonWidth,
      )
      setFitting((previous) => (String(previous) === String(next) ? previous : next))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(box)
    observer.observe(copy)
    return () => observer.disconnect()
  }, [overflow, count, selectedIndex, labelsKey])

  useLayoutEffect(() => {
    if (overflow === 'scroll')
      return keepSelectedVisible(
        strip.current,
        strip.current?.querySelectorAll<HTMLElement>('[role=tab]')[selectedIndex],
      )
  }, [overflow, selectedIndex])

  useLayoutEffect(() => (overflow === 'scroll' ? shadeScrollEdges(strip.current) : undefined), [overflow])

  const isVisible = (index: number) => overflow === 'scroll' || index === selectedIndex || fitting.includes(index)
  return { strip, ruler, isVisible }
}
