import { useEffect, useState } from 'react'
import { type ComputerState, desktopBridge } from '#core/desktopBridge.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { computerTexts } from '#locale/texts/computer.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * Returns the state of the assistant's access to this computer, and `toggle` to grant or end the access. In a browser,
 * `toggle` is undefined.
 */
export function useComputerAccess() {
  const t = useTexts(computerTexts)
  const computer = desktopBridge()?.computer
  const [state, setState] = useState<ComputerState>()
  const [unreadable, setUnreadable] = useState(false)
  const action = useAction()

  useEffect(() => {
    if (!computer) return
    // If a change has already arrived through `subscribe`, keep it, because it is newer than this response.
    computer.state().then(
      (first) => setState((known) => known ?? first),
      () => setUnreadable(true),
    )
    return computer.subscribe(setState)
  }, [computer])

  const toggle =
    computer &&
    ((sites: string) =>
      action.run(async () => {
        setUnreadable(false)
        if (state?.habilitada) {
          await computer.disable()
          setState(await computer.state())
        } else setState(await computer.enable({ dominios: sites.split(/[\s,;]+/).filter(Boolean) }))
      }))

  const error = action.error ?? (unreadable && !state ? t('computer.unreadable') : state?.error)
  return { state, busy: action.busy, error, toggle }
}
