import { contextBridge, ipcRenderer, webUtils } from 'electron'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { createSubscription, invokeMain } from './bridge-calls.ts'
import { isApiPath } from './policy.ts'

const bridge: DesktopBridge = Object.freeze({
  appearance: (mode) => invokeMain('desktop:appearance', mode),
  attention: (options) => invokeMain('desktop:attention', options ? { pending: options.pending } : {}),
  pickFiles: () => invokeMain('desktop:pick-files'),
  readDroppedFolders: () => invokeMain('desktop:read-dropped-folders'),
  version: () => invokeMain('desktop:version'),
  connectMarketplace: () => invokeMain('desktop:marketplace'),
  connectInvoiceMail: () => invokeMain('desktop:invoice-mail'),
  connectFigma: () => invokeMain('desktop:figma'),
  signIn: () => invokeMain('desktop:sign-in'),
  cancelSignIn: () => invokeMain('desktop:cancel-sign-in'),
  subscribeSignInCode: createSubscription('desktop:sign-in-code'),
  launch: Object.freeze({
    take: () => invokeMain('desktop:launch-take'),
    subscribe: createSubscription('desktop:launch-available'),
  }),
  computer: Object.freeze({
    state: () => invokeMain('desktop:computer-state'),
    enable: (options: unknown) => invokeMain('desktop:computer-enable', options),
    disable: () => invokeMain('desktop:computer-disable'),
    subscribe: createSubscription('desktop:computer-state'),
  }),
  updates: Object.freeze({
    state: () => invokeMain('desktop:update-state'),
    check: () => invokeMain('desktop:update-check'),
    install: () => invokeMain('desktop:update-install'),
    dismiss: () => invokeMain('desktop:update-dismiss'),
    acknowledge: () => invokeMain('desktop:update-acknowledge'),
    subscribe: createSubscription('desktop:update-state'),
  }),
} satisfies DesktopBridge)

function folderPath(item: DataTransferItem): string {
  const folder = item.kind === 'file' && item.webkitGetAsEntry()?.isDirectory ? item.getAsFile() : null
  return folder ? webUtils.getPathForFile(folder) : ''
}

/** Reports the folders of every real drop. An empty list withdraws the folders of the previous drop. */
function reportDroppedFolders({ isTrusted, dataTransfer }: DragEvent) {
  if (!isTrusted || !dataTransfer) return
  ipcRenderer.send('desktop:drop-folders', Array.from(dataTransfer.items, folderPath).filter(Boolean))
}

// Documents under `/api/` get no bridge, and neither do `blob:` pages, which such a document could create.
if (location.protocol !== 'blob:' && !isApiPath(location.pathname)) {
  contextBridge.exposeInMainWorld('brivokDesktop', bridge)
  // Listen in the capture phase, so that the main process knows the folders before the page asks for them.
  window.addEventListener('drop', reportDroppedFolders, true)
}
