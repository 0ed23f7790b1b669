import { type ComponentProps, useEffect, useEffectEvent, useRef } from 'react'
import { asRecord } from '#base/values.ts'
import { readVistaState, vistaThemeVars } from '../vistaSupport.ts'
import { preventFocusTheft } from './preventFocusTheft.ts'
import { useClickCheck } from './useClickCheck.ts'
import { handlePageMessage, type VistaHost } from './vistaBridge.ts'

/** Never add `allow-same-origin`: a page could then access the session, the storage and the desktop bridge. */
const SANDBOX = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
const THEME_ATTRIBUTES = ['data-brivok-theme', 'data-theme', 'class', 'style']

type Props = ComponentProps<'iframe'> & {
  host: Omit<VistaHost, 'runAfterClickCheck'>
  onLoaded: () => void
  onPageMessage?: () => void
  onFocusTheft?: () => void
}

/** Sends a message to the page. The page has no origin, so the target must be `*`. */
const postToPage = (frame: HTMLIFrameElement | null, message: object) => frame?.contentWindow?.postMessage(message, '*')

function sendTheme(frame: HTMLIFrameElement | null) {
  const mode = document.documentElement.dataset.brivokTheme === 'dark' ? 'dark' : 'light'
  postToPage(frame, { type: 'brivok-vista-theme', vars: vistaThemeVars(), mode })
}

/** Shows one version of a page, and connects it with the portal. */
export function PageFrame({ host, onLoaded, onPageMessage, onFocusTheft, ...props }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)
  const runAfterClickCheck = useClickCheck(frame, () =>
    host.notify({ message: 'Un momento…', tone: 'info', waits: true }),
  )

  const receive = useEffectEvent(({ source, data }: MessageEvent) => {
    if (!source || source !== frame.current?.contentWindow) return
    onPageMessage?.()
    // Wait until the focus is back in its field. Otherwise the page's question could end up in the text that is being
    // typed.
    setTimeout(() => handlePageMessage(asRecord(data), { ...host, runAfterClickCheck }))
  })

  useEffect(() => {
    const listener = (event: MessageEvent) => receive(event)
    const observer = new MutationObserver(() => sendTheme(frame.current))
    addEventListener('message', listener)
    observer.observe(document.documentElement, { attributeFilter: THEME_ATTRIBUTES })
    return () => {
      removeEventListener('message', listener)
      observer.disconnect()
    }
  }, [])

  const reportFocusTheft = useEffectEvent(() => onFocusTheft?.())
  useEffect(() => (frame.current ? preventFocusTheft(frame.current, () => reportFocusTheft()) : undefined), [])

  function sendInitialData() {
    sendTheme(frame.current)
    postToPage(frame.current, { type: 'brivok-vista-state', state: readVistaState(host.id) })
    onLoaded()
  }

  return <iframe {...props} ref={frame} sandbox={SANDBOX} onLoad={sendInitialData} />
}
