/*
 * Starts a small Electron program whose view, below a red strip 48 pixels high, shows the pages
 * that `answer` serves under the `proof:` scheme. Drops and second starts arrive here as events
 * and go back to the page as `news`.
 */
import { join } from 'node:path'
import { app, BrowserWindow, ipcMain, protocol, session, WebContentsView } from 'electron'
import { answer } from './pages.js'

// Electron accepts this call only before the app is ready, so it stays outside `whenReady`.
protocol.registerSchemesAsPrivileged([{ scheme: 'proof', privileges: { standard: true, stream: true } }])
if (!app.requestSingleInstanceLock()) app.quit()

app.whenReady().then(() => {
  session.fromPartition('persist:proof').protocol.handle('proof', answer)
  const window = new BrowserWindow({ width: 400, height: 300 })
  const preload = join(import.meta.dirname, 'bridge.cjs')
  const view = new WebContentsView({ webPreferences: { partition: 'persist:proof', preload } })
  window.contentView.addChildView(view)
  view.setBounds({ x: 0, y: 48, width: 400, height: 252 })
  ipcMain.handle('ask', (event, word) => (word ? `${word} ${event.senderFrame.url}` : Promise.reject(new Error('No.'))))
  ipcMain.on('dropped', (event, paths) => event.sender.send('news', paths))
  app.on('second-instance', (_, argv) => view.webContents.send('news', argv.slice(2)))
  window.loadURL('data:text/html,<body style="background:red">')
  view.webContents.loadURL('proof://app/start')
})
