import { useState } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Card, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { LockIcon } from '#locale/brivokUiIcons.ts'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { NO_FRAME_IN_DOCK } from '../questions/Dock.tsx'
import { TranscriptIcon } from '../TranscriptIcon.tsx'
import { SecureConnectionDialog } from './SecureConnectionDialog.tsx'

type Props = { id: string; nombre: string; cid?: string; onSaved?: () => void }

export function SecureConnectionCard(props: Props) {
  const t = useTexts(credentialTexts)
  const [open, setOpen] = useState(false)
  return (
    <Card className={classNames('flex flex-wrap items-center gap-3 p-4', NO_FRAME_IN_DOCK)}>
      <TranscriptIcon>
        <LockIcon />
      </TranscriptIcon>
      <div className="min-w-0 flex-1 basis-56">
        <CardTitle>{t('cred.connect', { nombre: props.nombre })}</CardTitle>
        <p className="text-muted text-note">{t('cred.card_line')}</p>
      </div>
      <Button variant="dark" onClick={() => setOpen(true)} className="max-sm:w-full">
        {t('cred.fill_in')}
      </Button>
      {open && <SecureConnectionDialog {...props} open onOpenChange={setOpen} />}
    </Card>
  )
}
