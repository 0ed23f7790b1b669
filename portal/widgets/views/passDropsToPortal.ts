/**
 * Lets files that the user drops on the page in `frame` fall through to the portal, which attaches them to the message.
 * The page could send them to another host. If the drag comes from a window in front of the page, no browser reports it to
 * the portal, so the frame must be ready when the mouse leaves the portal. During a drag, the mouse sends no events. The
 * next one shows that the drag has ended, wherever that was.
 */
export function passDropsToPortal(frame: HTMLElement): () => void {
  const listening = new AbortController()
  function update({ type }: Event) {
    frame.style.pointerEvents = type === 'mousemove' ? '' : 'none'
  }
  for (const type of ['mouseleave', 'dragenter', 'mousemove'])
    document.documentElement.addEventListener(type, update, listening)
  return () => listening.abort()
}
