import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SavedInDrive } from '#core/api/linkedServices.ts'
import { driveQuery } from '#core/queries.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { CheckIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

const FOLDER = 'Brivok/Reportes'

/**
 * Saves one version of a file to Drive. The parent must be a wrapping flex row, so that an error message gets its own
 * line below the buttons.
 */
export function DriveUploadButton({ id }: { id: string }) {
  const t = useTexts(commonTexts, chatTexts)
  const connected = useQuery(driveQuery).data?.conectado
  const action = useAction()
  const [attemptedId, setAttemptedId] = useState<string>()
  const [savedFiles, setSavedFiles] = useState(new Map<string, SavedInDrive>())
  const savedFile = savedFiles.get(id)
  const busy = action.running === id
  const saved = useRef<HTMLAnchorElement>(null)
  useRestoreFocusAfterBusy(busy, saved)
  if (!connected) return null

  async function save() {
    const uploaded = await apiClient.uploadToDrive(id, FOLDER)
    setSavedFiles((all) => new Map(all).set(id, uploaded))
  }

  if (savedFile) {
    const className = buttonVariants({ variant: 'ghost', className: 'text-ok' })
    const link = safeWebUrl(savedFile.link)
    return link ? (
      <a ref={saved} href={link} target="_blank" rel="noopener noreferrer" className={className}>
        <CheckIcon />
        {t('chat.en_drive')}
      </a>
    ) : (
      <span
        ref={saved}
        role="status"
        tabIndex={-1}
        className="text-compact text-ok outline-none"
      >{`${t('chat.guardado_en')} ${savedFile.carpeta}`}</span>
    )
  }
  const failure = attemptedId === id ? action.error : undefined
  return (
    <>
      <ActionButton
        type="button"
        disabled={action.busy}
        title={failure ?? t('chat.guardar_drive_titulo')}
        onClick={() => {
          setAttemptedId(id)
          void action.run(save, { name: id })
        }}
      >
        {busy ? <InfinityLoader /> : <UploadIcon />}
        <span className="@max-2xs:sr-only">{t(failure ? 'c.reintentar' : 'chat.guardar_drive')}</span>
      </ActionButton>
      <ActionLine error={failure} className="order-last w-0 min-w-full" />
    </>
  )
}
