import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { queueComposerFiles, queueComposerNotice } from '#conversations/composerBus.ts'
import { filesFromBase64, pickDesktopFiles } from '#conversations/desktopFiles.ts'
import { desktopBridge, type LaunchRequest } from '#core/desktopBridge.ts'
import { leaveForms } from '#kit/fields/useLeaveCheck.ts'
import { closeSettings } from '#kit/navStore.ts'
import { getLanguage } from '#locale/language.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'

/** Returns the files of a request, or null if they could not be read. */
async function readLaunchFiles({ type, files = [], failed }: LaunchRequest): Promise<File[] | null> {
  try {
    if (type === 'attach') return (await pickDesktopFiles()) ?? []
    return failed ? null : filesFromBase64(files)
  } catch {
    return null
  }
}

function addToComposer(files: File[] | null) {
  if (files?.length) queueComposerFiles(files)
  if (!files) queueComposerNotice(textsIn(getLanguage(), navTexts)('nav.archivos_fallo'))
}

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
      // If this fails, the program's next event requests it again.
      const request = await launch.take().catch(() => null)
      if (!mounted || !request) return
      // If the user stays in the settings because of unsaved text, the files appear in the next new conversation.
      await leaveForms('settings', () => {
        closeSettings()
        void navigate('/')
      })
      const files = await readLaunchFiles(request)
      if (mounted) addToComposer(files)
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
