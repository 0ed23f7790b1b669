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

/** Null when there were files, but they could not be read. */
async function filesOf({ type, files = [], failed }: LaunchRequest): Promise<File[] | null> {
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

/** Turns what the user asked of the desktop program from outside (taskbar, send-to menu) into a new conversation. */
export function DesktopLaunchHandler() {
  const navigate = useNavigate()
  useEffect(() => {
    const launch = desktopBridge()?.launch
    if (!launch) return
    let mounted = true

    const take = async () => {
      // The next announcement asks again.
      const request = await launch.take().catch(() => null)
      if (!mounted || !request) return
      // Whoever stays with what is typed finds the files in the next new conversation.
      await leaveForms('settings', () => {
        closeSettings()
        void navigate('/')
      })
      const files = await filesOf(request)
      if (mounted) addToComposer(files)
    }

    void take()
    const unsubscribe = launch.subscribe(take)
    return () => {
      mounted = false
      unsubscribe()
    }
  }, [navigate])
  return null
}
