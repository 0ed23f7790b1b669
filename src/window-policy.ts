import { relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type BridgeMessage, getMainFrameUrl } from './policy.ts'

export const WINDOW_ACTIONS = ['back', 'forward', 'reload', 'menu'] as const

export type WindowAction = (typeof WINDOW_ACTIONS)[number]

export const isWindowAction = (value: unknown): value is WindowAction => WINDOW_ACTIONS.some((known) => known === value)

/** Returns whether the title bar sent the message. Compares paths, since Node and Chromium escape URLs differently. */
export function trustedChromeSender(message: BridgeMessage, chromePage: string): boolean {
  try {
    return relative(fileURLToPath(getMainFrameUrl(message) ?? ''), chromePage) === ''
  } catch {
    return false
  }
}
