import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useCan } from '#core/access.ts'
import { driveQuery } from '#core/queries.ts'
import { CloudIcon, EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { sourceTexts } from '#locale/texts/sources.ts'
import { useTexts } from '#locale/translate.ts'
import { FigmaConnect } from '../figma/FigmaConnect.tsx'
import { useFigmaQuery } from '../figma/useFigmaQuery.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { DriveConnectionCard } from '../services/DriveConnectionCard.tsx'
import { MailConnections } from '../services/MailConnections.tsx'
import { mailQuery } from './queries.ts'
import type { Source } from './sourceCards.ts'

/**
 * Returns the cards of mail, Drive and Figma, which are not in the server's lists. Their `name` is never shown: it
 * contains the words that the search finds.
 */
export function useServiceCards(): Array<Source & { card: ReactNode }> {
  const t = useTexts(sourceTexts)
  const can = useCan()
  const mail = useQuery(mailQuery).data
  const drive = useQuery(driveQuery).data
  const figma = useQuery(useFigmaQuery()).data
  const design = {
    kind: 'design',
    name: 'Figma diseño design referencias',
    access: Boolean(figma?.connected),
    card: <FigmaConnect className="col-span-full" />,
  }
  return [
    ...(can('editar_tablero') ? [design] : []),
    {
      kind: 'mail',
      name: 'Correo email Gmail Outlook',
      access: Boolean(mail?.cuentas?.length),
      card: (
        <PaneCard mark={<EnvelopeIcon />} title={t('source.kind_mail')} description={t('source.mail')}>
          <MailConnections />
        </PaneCard>
      ),
    },
    {
      kind: 'files',
      name: 'Archivos files Google Drive',
      access: Boolean(drive?.conectado),
      card: (
        <PaneCard mark={<CloudIcon />} title="Google Drive" description={t('source.drive')}>
          <DriveConnectionCard />
        </PaneCard>
      ),
    },
  ]
}
