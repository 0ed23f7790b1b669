// The types of all messages between the main process and its two bridge scripts.
import type { ComputerState, DesktopFile, LaunchRequest, UpdateState } from '#core/desktopBridge.ts'
import type { WindowAction } from './window-policy.ts'

export type ThemeMode = 'light' | 'dark'

export type WindowChromeState = {
  theme: ThemeMode
  maximized: boolean
  focused: boolean
  loading: boolean
  canGoBack: boolean
  canGoForward: boolean
  /** The host of a page on another site, such as one that the assistant visits. Empty if the page is ours. */
  site: string
}

export type WindowBridge = {
  state(): Promise<WindowChromeState>
  action(action: WindowAction): Promise<void>
  onState(callback: (state: WindowChromeState) => void): () => void
}

/** The portal's requests, with the types of their results. Arguments are `unknown` until the handler checks them. */
export type PortalRequests = {
  'desktop:appearance': undefined
  'desktop:attention': undefined
  'desktop:version': string
  'desktop:forget-user': undefined
  'desktop:pick-files': DesktopFile[]
  'desktop:read-dropped-folders': DesktopFile[]
  'desktop:launch-take': LaunchRequest | null
  'desktop:marketplace': undefined
  'desktop:invoice-mail': undefined
  'desktop:figma': undefined
  'desktop:sign-in': undefined
  'desktop:cancel-sign-in': undefined
  'desktop:computer-state': ComputerState
  'desktop:computer-enable': ComputerState
  'desktop:computer-disable': undefined
  'desktop:update-state': UpdateState
  'desktop:update-check': undefined
  'desktop:update-install': undefined
  'desktop:update-dismiss': undefined
  'desktop:update-acknowledge': undefined
}

export type BridgeRequests = PortalRequests & { 'window:state': WindowChromeState; 'window:action': undefined }

/** The events that the main process sends to the portal, with their payloads. */
export type PortalEvents = {
  'desktop:launch-available': []
  'desktop:sign-in-code': [code: string]
  'desktop:computer-state': [ComputerState]
  'desktop:update-state': [UpdateState]
}

export type BridgeEvents = PortalEvents & { 'window:changed': [WindowChromeState] }
