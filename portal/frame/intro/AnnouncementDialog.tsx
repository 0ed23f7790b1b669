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
  const [titleId, bodyId] = [useId(), useId()]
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
      title={preview ? 'Vista previa' : 'De parte del equipo de BRIVOK'}
      icon={<NotificationsIcon className="size-5" />}
      closeLabel="Cerrar anuncio"
      aria-labelledby={titleId}
      aria-describedby={bodyId}
      onClose={() => onClose(false)}
      footer={footer}
    >
      <h3 id={titleId} className="wrap-anywhere mb-2 text-heading">
        {title}
      </h3>
      <p id={bodyId} className="wrap-anywhere whitespace-pre-line text-reading">
        {body}
      </p>
      {example && <ExampleRequest heading="Probá con este ejemplo">{example}</ExampleRequest>}
    </Dialog>
  )
}
