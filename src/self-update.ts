import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { app, BrowserWindow, powerMonitor } from 'electron'
import { NsisUpdater } from 'electron-updater'
import { handlePortalRequest, sendToPortal } from './channels.ts'
import { createUpdateHistory } from './update-history.ts'
import { findInstallerProblem } from './update-signature.ts'
import { configureUpdates } from './updates.ts'
import { portalContents } from './window.ts'

/** Returns whether the packager has stored the program's publisher, who must have signed every update. */
function hasPublisherName() {
  try {
    return /^publisherName:/m.test(readFileSync(join(process.resourcesPath, 'app-update.yml'), 'utf8'))
  } catch {
    return false
  }
}

/** Creates the client that checks an installer's hash against the feed, and its signature against our publisher. */
function createUpdateClient(feedUrl: string) {
  const client = new NsisUpdater({ provider: 'generic', url: feedUrl })
  client.autoDownload = true
  client.autoInstallOnAppQuit = false
  client.allowDowngrade = false
  // A web installer would download its contents later, unsigned.
  client.disableWebInstaller = true
  client.verifyUpdateCodeSignature = findInstallerProblem
  client.logger = null
  // Without a publisher's name the client would accept an unsigned installer.
  if (!hasPublisherName()) client.checkForUpdates = () => Promise.reject(new Error('The publisher is not known.'))
  return client
}

/**
 * Sets up updates. Call it before the portal's session is opened, because that creates the folder by which this
 * function recognizes that an older version was installed.
 */
export async function setUpUpdates(feedUrl: string | undefined) {
  const userData = app.getPath('userData')
  const history = await createUpdateHistory({
    file: join(userData, 'update-history.json'),
    version: app.getVersion(),
    updated: process.argv.includes('--updated'),
    existingProfile: app.isPackaged && existsSync(join(userData, 'Partitions', 'brivok')),
  })
  const client = feedUrl ? createUpdateClient(feedUrl) : undefined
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
  // Wait for `will-quit`. At `before-quit`, the user may still cancel because of unsaved changes, but the installer
  // would end the program by force.
  app.on('will-quit', () => {
    const { phase } = updates.state()
    updates.dispose()
    if (phase === 'installing') client?.quitAndInstall(true, true)
  })
  return updates
}
