import { useLayoutEffect, useRef } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { useFormRecoveries } from '../unsaved/formRecovery.ts'

/** The space that a page's padding already leaves for the collapsed assistant. */
const COLLAPSED_HEIGHT = 64
/** The distance from the page's lower edge to the assistant, and a small gap above it. */
const MARGINS = 32
/** The space that `FormRecoveryPrompt` needs above the collapsed assistant. It is enough for a phone too. */
const PROMPT_HEIGHT = 144

export const assistantHeight = createStore(0)

/**
 * Returns how far the open assistant covers the page. Use it as `bottom` of everything that sticks to the lower edge.
 */
export const useAssistantOverlap = () => Math.max(0, useStore(assistantHeight) - COLLAPSED_HEIGHT)

/**
 * The last child of a scrolling element with the assistant at its lower edge. It lets the user scroll the end of the page
 * above the open assistant and `FormRecoveryPrompt`. It also keeps a focused element above them.
 */
export function AssistantSpacer() {
  const height = Math.max(useAssistantOverlap(), useFormRecoveries().length && PROMPT_HEIGHT)
  const spacer = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const box = spacer.current
    const page = box?.parentElement
    if (!page) return

    // Keep space that is visible until the user scrolls up. If it disappeared at once, the page would jump.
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
