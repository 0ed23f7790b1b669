import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { app, BrowserWindow, powerMonitor } from 'electron'
import { NsisUpdater } from 'electron-updater'
import { handlePortalRequest, sendToPortal } from './channels.ts'
import { createUpdateHistory } from './update-history.ts'
import { installerProblem } from './update-signature.ts'
import { configureUpdates } from './updates.ts'
import { portalContents } from './window.ts'

/** The packager writes who signed this program beside it, and the same must have signed whatever replaces it. */
function hasPublisherName() {
  try {
    return /^publisherName:/m.test(readFileSync(join(process.resourcesPath, 'app-update.yml'), 'utf8'))
  } catch {
    return false
  }
}

/** The client checks an installer's hash against the feed and its signature against our publisher's name. */
function updateClient(feed: string) {
  const client = new NsisUpdater({ provider: 'generic', url: feed })
  client.autoDownload = true
  client.autoInstallOnAppQuit = false
  client.allowDowngrade = false
  // A web installer would fetch its contents later, unsigned.
  client.disableWebInstaller = true
  client.verifyUpdateCodeSignature = installerProblem
  client.logger = null
  // Where no publisher is named, the client asks for no signature at all.
  if (!hasPublisherName()) client.checkForUpdates = () => Promise.reject(new Error('The publisher is not known.'))
  return client
}

/** Must run before the portal's session is opened, whose folder tells an old installation from a new one. */
export async function installUpdates(feed: string | undefined) {
  const userData = app.getPath('userData')
  const history = await createUpdateHistory({
    file: join(userData, 'update-history.json'),
    version: app.getVersion(),
    updated: process.argv.includes('--updated'),
    existingProfile: app.isPackaged && existsSync(join(userData, 'Partitions', 'brivok')),
  })
  const client = feed ? updateClient(feed) : undefined
  const updates = configureUpdates({
    client,
    app,
    powerMonitor,
    history,
    onState(state) {
      for (const window of BrowserWindow.getAllWindows())
        sendToPortal(portalContents(window), 'desktop:update-state', state)
    },
  })
  handlePortalRequest('desktop:update-state', updates.state)
  handlePortalRequest('desktop:update-check', () => updates.check(true))
  handlePortalRequest('desktop:update-install', updates.install)
  handlePortalRequest('desktop:update-dismiss', updates.dismiss)
  handlePortalRequest('desktop:update-acknowledge', updates.acknowledge)
  // Not `before-quit`: the user may still decide to stay with unsaved changes, and the installer ends the program by force.
  app.on('will-quit', () => {
    const { phase } = updates.state()
    updates.dispose()
    if (phase === 'installing') client?.quitAndInstall(true, true)
  })
  return updates
}
