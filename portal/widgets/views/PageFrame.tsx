import { type ComponentProps, useEffect, useEffectEvent, useRef } from 'react'
import { asRecord } from '#base/values.ts'
import { readVistaState, vistaThemeVars } from '../vistaSupport.ts'
import { hasUserInput } from './hasUserInput.ts'
import { passDropsToPortal } from './passDropsToPortal.ts'
import { preventFocusTheft } from './preventFocusTheft.ts'
import { handlePageMessage, type VistaHost } from './vistaBridge.ts'

/** Never add `allow-same-origin`. The page could then access the session, the storage and the desktop program. */
const SANDBOX = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
/**
 * In a browser that knows the first rule, the page cannot take the focus by script. `isFocusTheftBlocked` relies on it. The
 * second one prevents a video window, which would stay in front of the portal and could cover the amount of a payment.
 */
const PERMISSIONS = "focus-without-user-activation 'none'; picture-in-picture 'none'"
const THEME_ATTRIBUTES = ['data-brivok-theme', 'data-theme', 'class', 'style']

type Props = ComponentProps<'iframe'> & {
  host: Omit<VistaHost, 'hasUserInput'>
  onLoaded: () => void
  onPageMessage?: () => void
  onFocusTheft?: () => void
}

/** Sends a message to the page. The target must be `*`, because a sandboxed page has no origin. */
const postToPage = (frame: HTMLIFrameElement | null, message: object) => frame?.contentWindow?.postMessage(message, '*')

function sendTheme(frame: HTMLIFrameElement | null) {
  const mode = document.documentElement.dataset.brivokTheme === 'dark' ? 'dark' : 'light'
  postToPage(frame, { type: 'brivok-vista-theme', vars: vistaThemeVars(), mode })
}

/** The frame for one version of a page. Handles the messages that the page sends to the portal. */
export function PageFrame({ host, onLoaded, onPageMessage, onFocusTheft, ...props }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)

  const receive = useEffectEvent(({ source, data }: MessageEvent) => {
    if (!source || source !== frame.current?.contentWindow) return
    onPageMessage?.()
    // If the page has just taken the focus, wait until `preventFocusTheft` has returned it to the user's field.
    // Otherwise a question from the page could be inserted into the text that the user is typing.
    setTimeout(() => {
      // After a sign-out, the page must not store the user's data again.
      if (!frame.current) return
      handlePageMessage(asRecord(data), { ...host, hasUserInput: () => hasUserInput(frame.current) })
    })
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

  useEffect(() => (frame.current ? passDropsToPortal(frame.current) : undefined), [])

  function sendInitialData() {
    sendTheme(frame.current)
    postToPage(frame.current, { type: 'brivok-vista-state', state: readVistaState(host.id) })
    onLoaded()
  }

  return <iframe {...props} ref={frame} sandbox={SANDBOX} allow={PERMISSIONS} onLoad={sendInitialData} />
}
