import { contextBridge, ipcRenderer, webUtils } from 'electron'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { callMainProcess, createChannelSubscriber } from './bridge-calls.ts'
import { isApiPath } from './policy.ts'

const bridge: DesktopBridge = Object.freeze({
  appearance: (mode) => callMainProcess('desktop:appearance', mode),
  attention: (options) => callMainProcess('desktop:attention', options ? { pending: options.pending } : {}),
  pickFiles: () => callMainProcess('desktop:pick-files'),
  readDroppedFolders: () => callMainProcess('desktop:read-dropped-folders'),
  version: () => callMainProcess('desktop:version'),
  forgetUser: () => callMainProcess('desktop:forget-user'),
  connectMarketplace: () => callMainProcess('desktop:marketplace'),
  connectInvoiceMail: () => callMainProcess('desktop:invoice-mail'),
  connectFigma: () => callMainProcess('desktop:figma'),
  signIn: () => callMainProcess('desktop:sign-in'),
  cancelSignIn: () => callMainProcess('desktop:cancel-sign-in'),
  subscribeSignInCode: createChannelSubscriber('desktop:sign-in-code'),
  launch: Object.freeze({
    take: () => callMainProcess('desktop:launch-take'),
    subscribe: createChannelSubscriber('desktop:launch-available'),
  }),
  computer: Object.freeze({
    state: () => callMainProcess('desktop:computer-state'),
    enable: (options: unknown) => callMainProcess('desktop:computer-enable', options),
    disable: () => callMainProcess('desktop:computer-disable'),
    subscribe: createChannelSubscriber('desktop:computer-state'),
  }),
  updates: Object.freeze({
    state: () => callMainProcess('desktop:update-state'),
    check: () => callMainProcess('desktop:update-check'),
    install: () => callMainProcess('desktop:update-install'),
    dismiss: () => callMainProcess('desktop:update-dismiss'),
    acknowledge: () => callMainProcess('desktop:update-acknowledge'),
    subscribe: createChannelSubscriber('desktop:update-state'),
  }),
} satisfies DesktopBridge)

function getDroppedFolderPath(item: DataTransferItem): string {
  const folder = item.kind === 'file' && item.webkitGetAsEntry()?.isDirectory ? item.getAsFile() : null
  return folder ? webUtils.getPathForFile(folder) : ''
}

/** Reports the folders of every real drop. An empty list withdraws the folders of the previous drop. */
function reportDroppedFolders({ isTrusted, dataTransfer }: DragEvent) {
  if (!isTrusted || !dataTransfer) return
  ipcRenderer.send('desktop:drop-folders', Array.from(dataTransfer.items, getDroppedFolderPath).filter(Boolean))
}

// Documents under `/api/` get no bridge, and neither do `blob:` pages, which such a document could create.
if (location.protocol !== 'blob:' && !isApiPath(location.pathname)) {
  contextBridge.exposeInMainWorld('brivokDesktop', bridge)
  // Listen in the capture phase, so that the main process knows the folders before the page asks for them.
  window.addEventListener('drop', reportDroppedFolders, true)
}
