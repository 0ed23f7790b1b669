import { useLayoutEffect, useRef, useState } from 'react'
import { keepSelectedVisible } from '../lists/keepSelectedVisible.ts'
import { shadeScrollEdges } from '../lists/shadeScrollEdges.ts'
import { fittingTabs } from './fittingTabs.ts'

const MARGIN = 8
const UNMEASURED_MORE_WIDTH = 76

/**
 * Keeps the selected tab in sight: by choosing which tabs fit, or by scrolling the strip. `ruler` goes on a hidden copy
 * of every tab followed by one of the "more" button; without it every tab is shown. `contentKey` stands for all that
 * the tabs say, since that changes their widths.
 */
export function useTabOverflow(overflow: 'menu' | 'scroll', count: number, selected: number, contentKey: string) {
  const strip = useRef<HTMLDivElement>(null)
  const ruler = useRef<HTMLDivElement>(null)
  const [fitting, setFitting] = useState<number[]>([])

  // Not after every drawing: to measure is to lay out the whole page, in the middle of a key or a click.
  useLayoutEffect(() => {
    const [box, copy] = [strip.current, ruler.current]
    if (!box || !copy) return
    const measure = () => {
      const widths = [...copy.children].map((tab) => (tab as HTMLElement).offsetWidth)
      const moreWidth = widths[count] || UNMEASURED_MORE_WIDTH
      const next = fittingTabs(widths.slice(0, count), Math.max(0, selected), box.clientWidth - MARGIN, moreWidth)
      setFitting((held) => (String(held) === String(next) ? held : next))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(box)
    observer.observe(copy)
    return () => observer.disconnect()
  }, [overflow, count, selected, contentKey])

  useLayoutEffect(() => {
    if (overflow === 'scroll')
      return keepSelectedVisible(strip.current, strip.current?.querySelectorAll<HTMLElement>('[role=tab]')[selected])
  }, [overflow, selected])

  useLayoutEffect(() => (overflow === 'scroll' ? shadeScrollEdges(strip.current) : undefined), [overflow])

  const isShown = (index: number) => overflow === 'scroll' || index === selected || fitting.includes(index)
  return { strip, ruler, isShown }
}
