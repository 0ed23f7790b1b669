import { useLayoutEffect, useRef } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { useFormRecoveries } from '../unsaved/formRecovery.ts'

/** The space that a page's padding already leaves for the collapsed assistant. */
const COLLAPSED_HEIGHT = 64
/** The distance from the page's lower edge to the assistant, and a small gap above it. */
const MARGINS = 32
/** What `FormRecoveryPrompt` covers above the collapsed assistant, on a phone too. */
const PROMPT_HEIGHT = 144

export const assistantHeight = createStore(0)

/**
 * Returns how far the open assistant covers the page. Use it as `bottom` of everything that sticks to the lower edge.
 */
export const useAssistantOverlap = () => Math.max(0, useStore(assistantHeight) - COLLAPSED_HEIGHT)

/**
 * The last child of a scrolling element with the assistant at its lower edge. It lets the last lines of the page scroll
 * above the open assistant and the question about unsaved text, which then cover no focused element either.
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
