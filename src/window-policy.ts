import { relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type BridgeMessage, mainFrameAddress } from './policy.ts'

export const WINDOW_ACTIONS = ['back', 'forward', 'reload', 'menu'] as const

export type WindowAction = (typeof WINDOW_ACTIONS)[number]

export const isWindowAction = (value: unknown): value is WindowAction => WINDOW_ACTIONS.some((known) => known === value)

/** Compares files, not addresses: Node and Chromium escape some characters of an installation folder differently. */
export function isFromChrome(message: BridgeMessage, chromePage: string): boolean {
  try {
    return relative(fileURLToPath(mainFrameAddress(message) ?? ''), chromePage) === ''
  } catch {
    return false
  }
}
