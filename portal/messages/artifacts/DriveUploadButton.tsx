import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useFocusAfterRest } from '#base/lostFocus.ts'
import { webAddress } from '#core/addresses.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { errorMessage } from '#core/api/errors.ts'
import { driveQuery } from '#core/queries.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { CheckIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

const FOLDER = 'Brivok/Reportes'

type Upload =
  { state: 'busy' } | { state: 'failed'; reason: string } | { state: 'saved'; link?: string; folder: string }

/** Each version has its own upload. In a wrapping flex row, the reason of a failure takes the last line. */
export function DriveUploadButton({ id }: { id: string }) {
  const t = useTexts(commonTexts, chatTexts)
  const connected = useQuery(driveQuery).data?.conectado
  const [uploads, setUploads] = useState(new Map<string, Upload>())
  const upload = uploads.get(id)
  const busy = upload?.state === 'busy'
  const saved = useRef<HTMLAnchorElement>(null)
  useFocusAfterRest(busy, saved)
  if (!connected) return null

  function save() {
    const note = (next: Upload) => setUploads((all) => new Map(all).set(id, next))
    note({ state: 'busy' })
    apiClient.uploadToDrive(id, FOLDER).then(
      ({ link, carpeta }) => note({ state: 'saved', link: webAddress(link), folder: carpeta }),
      (error) => note({ state: 'failed', reason: errorMessage(error) }),
    )
  }

  if (upload?.state === 'saved') {
    const look = buttonVariants({ variant: 'ghost', className: 'text-ok' })
    return upload.link ? (
      <a ref={saved} href={upload.link} target="_blank" rel="noopener noreferrer" className={look}>
        <CheckIcon />
        {t('chat.en_drive')}
      </a>
    ) : (
      <span
        ref={saved}
        role="status"
        tabIndex={-1}
        className="text-compact text-ok outline-none"
      >{`${t('chat.guardado_en')} ${upload.folder}`}</span>
    )
  }
  const failure = upload?.state === 'failed' ? upload.reason : undefined
  return (
    <>
      <ActionButton type="button" disabled={busy} title={failure ?? t('chat.guardar_drive_titulo')} onClick={save}>
        {busy ? <InfinityLoader /> : <UploadIcon />}
        <span className="@max-2xs:sr-only">{t(failure ? 'c.reintentar' : 'chat.guardar_drive')}</span>
      </ActionButton>
      <ActionLine error={failure} className="order-last w-0 min-w-full" />
    </>
  )
}
