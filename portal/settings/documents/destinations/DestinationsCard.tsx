import { useState } from 'react'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../../parts/PaneRows.tsx'
import { NothingYet } from '../../parts/smallStates.tsx'
import { DestinationForm } from './DestinationForm.tsx'
import { SendingModePill } from './DestinationHeading.tsx'
import { DestinationRow } from './DestinationRow.tsx'

export function DestinationsCard({ destinations, admin }: { destinations: DocumentDestination[]; admin: boolean }) {
  const t = useTexts(documentTexts)
  const [adding, setAdding] = useState(false)
  const add = (
    <ActionButton type="button" onClick={() => setAdding(true)}>
      <PlusIcon />
      <span className="@max-md:sr-only">{t('doc.add')}</span>
    </ActionButton>
  )
  return (
    <PaneCard title={t('doc.dest')} description={t('doc.dest_hint')} aside={admin && !adding && add}>
      <PaneRows>
        {admin && adding && (
          <li className="not-last:pb-4">
            <DestinationForm taken={destinations.map(({ nombre }) => nombre)} onDone={() => setAdding(false)} />
          </li>
        )}
        {destinations.map((destination) =>
          admin ? (
            <DestinationRow key={destination.id} destination={destination} />
          ) : (
            <PaneRow key={destination.id} title={destination.nombre}>
              <SendingModePill real={destination.envio_real} />
            </PaneRow>
          ),
        )}
      </PaneRows>
      {!destinations.length && !adding && <NothingYet>{t(admin ? 'doc.no_dest_admin' : 'doc.no_dest')}</NothingYet>}
    </PaneCard>
  )
}
