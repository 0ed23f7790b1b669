import { useLayoutEffect, useRef } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { useFormRecoveries } from '../unsaved/formRecovery.ts'

/** The space that a page with an assistant leaves at its lower edge for the collapsed assistant. */
const COLLAPSED_HEIGHT = 64
/** The distance from the lower edge of the page to the assistant, plus a small gap above the assistant. */
const MARGINS = 32
/** The space that `FormRecoveryPrompt` needs above the collapsed assistant, even on a phone. */
const PROMPT_HEIGHT = 144

export const assistantHeight = createStore(0)

/**
 * Returns how many pixels of the page the open assistant covers. Use this as `bottom` of elements that stick to the
 * lower edge.
 */
export const useAssistantOverlap = () => Math.max(0, useStore(assistantHeight) - COLLAPSED_HEIGHT)

/**
 * An empty space at the end of a page. Must be the last child of the element that scrolls. The user can then scroll the
 * end of the page above the open assistant and `FormRecoveryPrompt`. Focused elements stay above them too.
 */
export function AssistantSpacer() {
  const height = Math.max(useAssistantOverlap(), useFormRecoveries().length && PROMPT_HEIGHT)
  const spacer = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const box = spacer.current
    const page = box?.parentElement
    if (!page) return

    // Remove only the part of the space that is below the visible area. If the visible part disappeared, the page would
    // jump.
    function updateHeight(scroller: HTMLElement, spacerElement: HTMLElement) {
      const hiddenBelow = scroller.scrollHeight - scroller.clientHeight - scroller.scrollTop
      spacerElement.style.height = `${Math.max(height, spacerElement.offsetHeight - hiddenBelow)}px`
    }
    const onScroll = () => box.offsetHeight > height && updateHeight(page, box)
    updateHeight(page, box)
    page.addEventListener('scroll', onScroll)
    if (height) page.style.scrollPaddingBottom = `${height + COLLAPSED_HEIGHT + MARGINS}px`
    return () => {
      page.removeEventListener('scroll', onScroll)
      page.style.removeProperty('scroll-padding-bottom')
    }
  }, [height])
  return <div ref={spacer} className="print:hidden" />
}
