import { useLayoutEffect, useRef, useState } from 'react'
import { keepSelectedVisible } from '../lists/keepSelectedVisible.ts'
import { shadeScrollEdges } from '../lists/shadeScrollEdges.ts'
import { findFittingTabs } from './findFittingTabs.ts'

const MARGIN = 8
const UNMEASURED_MORE_WIDTH = 76

/**
 * Decides which tabs of a strip are visible. With `overflow` "menu" those that fit are, and always the selected one.
 * With "scroll" all are, and the strip scrolls to the selected one. `ruler` belongs on a hidden copy of all tabs and
 * the "more" button, which is measured. `labelsKey` must change with the text of the tabs, so that they are measured
 * again.
 */
export function useVisibleTabs(overflow: 'menu' | 'scroll', count: number, selected: number, labelsKey: string) {
  const strip = useRef<HTMLDivElement>(null)
  const ruler = useRef<HTMLDivElement>(null)
  const [fitting, setFitting] = useState<number[]>([])

  // Not after every render: measuring makes the browser lay out the whole page, in the middle of a keystroke or a
  // click.
  useLayoutEffect(() => {
    const [box, copy] = [strip.current, ruler.current]
    if (!box || !copy) return
    const measure = () => {
      const widths = [...copy.children].map((tab) => (tab as HTMLElement).offsetWidth)
      const moreWidth = widths[count] || UNMEASURED_MORE_WIDTH
      const next = findFittingTabs(widths.slice(0, count), Math.max(0, selected), box.clientWidth - MARGIN, moreWidth)
      setFitting((previous) => (String(previous) === String(next) ? previous : next))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(box)
    observer.observe(copy)
    return () => observer.disconnect()
  }, [overflow, count, selected, labelsKey])

  useLayoutEffect(() => {
    if (overflow === 'scroll')
      return keepSelectedVisible(strip.current, strip.current?.querySelectorAll<HTMLElement>('[role=tab]')[selected])
  }, [overflow, selected])

  useLayoutEffect(() => (overflow === 'scroll' ? shadeScrollEdges(strip.current) : undefined), [overflow])

  const isVisible = (index: number) => overflow === 'scroll' || index === selected || fitting.includes(index)
  return { strip, ruler, isVisible }
}
