/**
 * Gives the page a `proof` object that talks to the main process, and reports dropped files as
 * disk paths.
 */
const { contextBridge, ipcRenderer, webUtils } = require('electron')

contextBridge.exposeInMainWorld('proof', {
  ask: (word) => ipcRenderer.invoke('ask', word),
  hear: (callback) => void ipcRenderer.on('news', (_, news) => callback(news)),
})
addEventListener('drop', (event) => {
  if (event.isTrusted) ipcRenderer.send('dropped', [...event.dataTransfer.files].map(webUtils.getPathForFile))
})
