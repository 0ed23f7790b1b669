import { statSync } from 'node:fs'
import { isAbsolute } from 'node:path'
import type { Task } from 'electron'
import type { LaunchRequest } from '#core/desktopBridge.ts'
import { hasAcceptedExtension, MAX_FILES_POR_MENSAJE, readSelectedFiles } from './files.ts'

const ARG_NEW_CHAT = '--nueva-conversacion'
const ARG_ATTACH = '--adjuntar'
export const ARG_AT_LOGIN = '--iniciado-con-windows'
/** The Explorer starts the program once for each selected file. Starts within this time are merged into one request. */
const MERGE_DELAY_MS = 350

type Launch = { action: LaunchRequest['type'] | null; files: string[] }
export type LaunchOptions = Launch & { atLogin: boolean }

function isFile(path: string): boolean {
  try {
    return statSync(path).isFile()
  } catch {
    return false
  }
}

function chooseLaunchAction(args: string[], files: string[]): Launch['action'] {
  if (files.length > 0) return 'files'
  if (args.includes(ARG_NEW_CHAT)) return 'new-chat'
  return args.includes(ARG_ATTACH) ? 'attach' : null
}

/** Reads the command line. `defaultApp` means that the program is not packaged, so its folder is the first argument. */
export function parseLaunchArgs(argv: string[], { defaultApp = false, fileExists = isFile } = {}): LaunchOptions {
  const args = argv.slice(defaultApp ? 2 : 1)
  const files = args
    .filter((arg) => !arg.includes('\0') && isAbsolute(arg) && hasAcceptedExtension(arg) && fileExists(arg))
    .slice(0, MAX_FILES_POR_MENSAJE)
  return { action: chooseLaunchAction(args, files), files, atLogin: args.includes(ARG_AT_LOGIN) }
}

export function jumpListTasks(programPath: string): Task[] {
  return [
    {
      title: 'Nueva conversación',
      description: 'Empezá una conversación nueva con BRIVOK AI',
      arguments: ARG_NEW_CHAT,
    },
    {
      title: 'Adjuntar archivos…',
      description: 'Elegí archivos para adjuntar en una conversación nueva',
      arguments: ARG_ATTACH,
    },
  ].map((task) => ({ ...task, program: programPath, iconPath: programPath, iconIndex: 0 }))
}

/**
 * Keeps the launch request until the portal takes it, which may be after the sign-in. If the user starts the program
 * again before that, `merge` adds the new request.
 */
export function createPendingLaunch(first: Launch, announceLaunch: () => void) {
  let pending = first
  let secondInstanceTimer: NodeJS.Timeout | undefined
  return {
    merge({ action, files }: Launch) {
      if (!action) return
      pending = {
        action: pending.action === 'files' ? 'files' : action,
        files: [...new Set([...pending.files, ...files])],
      }
      clearTimeout(secondInstanceTimer)
      secondInstanceTimer = setTimeout(() => pending.action && announceLaunch(), MERGE_DELAY_MS)
    },

    async take(): Promise<LaunchRequest | null> {
      const { action, files } = pending
      pending = { action: null, files: [] }
      if (action !== 'files') return action && { type: action }
      try {
        return { type: 'files', files: await readSelectedFiles(files) }
      } catch {
        return { type: 'files', files: [], failed: true }
      }
    },
  }
}
