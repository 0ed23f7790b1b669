import { useId } from 'react'
import type { Announcement } from '#core/api/organizations.ts'
import { Button } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { ArrowRightIcon, NotificationsIcon } from '#locale/brivokUiIcons.ts'
import { ExampleRequest } from './ExampleRequest.tsx'

type Props = { announcement: Announcement; onClose(withAction: boolean): void; preview?: boolean }

/** Always in Spanish, like the announcements themselves. */
export function AnnouncementDialog({ announcement: { title, body, example, label }, onClose, preview = false }: Props) {
  const bodyId = useId()
  const footer = (
    <>
      <Button onClick={() => onClose(false)}>Entendido</Button>
      {label && (
        <button type="button" onClick={() => onClose(true)} className={dialogClasses.primary}>
          {label}
          <ArrowRightIcon />
        </button>
      )}
    </>
  )
  return (
    <Dialog
      lang="es"
      title={title}
      subtitle={preview ? 'Vista previa' : 'De parte del equipo de BRIVOK'}
      icon={<NotificationsIcon className="size-5" />}
      closeLabel="Cerrar anuncio"
      aria-describedby={bodyId}
      onClose={() => onClose(false)}
      footer={footer}
    >
      <p id={bodyId} className="wrap-anywhere whitespace-pre-line text-reading">
        {body}
      </p>
      {example && <ExampleRequest heading="Probá con este ejemplo">{example}</ExampleRequest>}
    </Dialog>
  )
}
