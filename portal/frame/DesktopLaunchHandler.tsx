import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { queueComposerFiles } from '#conversations/composerBus.ts'
import { filesFromBase64, pickDesktopFiles } from '#conversations/desktopFiles.ts'
import { desktopBridge, type LaunchRequest } from '#core/desktopBridge.ts'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { closeSettings } from '#kit/navStore.ts'

const readLaunchFiles = async ({ type, files = [] }: LaunchRequest) =>
  type === 'attach' ? pickDesktopFiles() : filesFromBase64(files)

/**
 * Opens a new conversation for files or commands that the user has sent to the desktop program from outside, with the
 * taskbar or the "Send to" menu.
 */
export function DesktopLaunchHandler() {
  const navigate = useNavigate()
  useEffect(() => {
    const launch = desktopBridge()?.launch
    if (!launch) return
    let mounted = true

    const handleRequest = async () => {
      // If this fails, try again at the program's next event.
      const request = await launch.take().catch(() => null)
      if (!mounted || !request) return
      // If the user stays in the settings because of unsaved text, the files appear in the next new conversation.
      await closeFormsAfterConfirmation('settings', () => {
        closeSettings()
        void navigate('/')
      })
      // If the files cannot be read, the new conversation stays empty.
      const files = await readLaunchFiles(request).catch(() => [])
      if (mounted && files?.length) queueComposerFiles(files)
    }

    void handleRequest()
    const unsubscribe = launch.subscribe(handleRequest)
    return () => {
      mounted = false
      unsubscribe()
    }
  }, [navigate])
  return null
}
