import { contextBridge, ipcRenderer, webUtils } from 'electron'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { request, subscription } from './bridge-calls.ts'
import { isApiPath } from './policy.ts'

const bridge: DesktopBridge = Object.freeze({
  appearance: (mode) => request('desktop:appearance', mode),
  attention: (options) => request('desktop:attention', options ? { pending: options.pending } : {}),
  pickFiles: () => request('desktop:pick-files'),
  readDroppedFolders: () => request('desktop:read-dropped-folders'),
  version: () => request('desktop:version'),
  connectMarketplace: () => request('desktop:marketplace'),
  connectInvoiceMail: () => request('desktop:invoice-mail'),
  connectFigma: () => request('desktop:figma'),
  signIn: () => request('desktop:sign-in'),
  cancelSignIn: () => request('desktop:cancel-sign-in'),
  subscribeSignInCode: subscription('desktop:sign-in-code'),
  launch: Object.freeze({
    take: () => request('desktop:launch-take'),
    subscribe: subscription('desktop:launch-available'),
  }),
  computer: Object.freeze({
    state: () => request('desktop:computer-state'),
    enable: (options: unknown) => request('desktop:computer-enable', options),
    disable: () => request('desktop:computer-disable'),
    subscribe: subscription('desktop:computer-state'),
  }),
  updates: Object.freeze({
    state: () => request('desktop:update-state'),
    check: () => request('desktop:update-check'),
    install: () => request('desktop:update-install'),
    dismiss: () => request('desktop:update-dismiss'),
    acknowledge: () => request('desktop:update-acknowledge'),
    subscribe: subscription('desktop:update-state'),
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

// A document under `/api/` can create a `blob:` page, and that can change its address to the portal's.
if (location.protocol !== 'blob:' && !isApiPath(location.pathname)) {
  contextBridge.exposeInMainWorld('brivokDesktop', bridge)
  // Listen in the capture phase, so that the main process knows the folders before the page asks for them.
  window.addEventListener('drop', reportDroppedFolders, true)
}
