import { useState } from 'react'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../../parts/PaneRows.tsx'
import { EmptyListNote } from '../../parts/smallStates.tsx'
import { useKeepRecordsWithOpenForms } from '../../parts/useKeepRecordsWithOpenForms.ts'
import { DestinationForm } from './DestinationForm.tsx'
import { SendingModePill } from './DestinationHeading.tsx'
import { DestinationRow } from './DestinationRow.tsx'

export function DestinationsCard({ destinations, admin }: { destinations: DocumentDestination[]; admin: boolean }) {
  const t = useTexts(documentTexts)
  const [adding, setAdding] = useState(false)
  const { rows, setFormOpen } = useKeepRecordsWithOpenForms(destinations)
  const names = destinations.map(({ nombre }) => nombre)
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
            <DestinationForm takenNames={names} onDone={() => setAdding(false)} />
          </li>
        )}
        {rows.map(({ entry, deleted }) =>
          admin ? (
            <DestinationRow
              key={entry.id}
              destination={entry}
              deleted={deleted}
              takenNames={names}
              onFormToggle={(open) => setFormOpen(entry, open)}
            />
          ) : (
            <PaneRow key={entry.id} title={entry.nombre}>
              <SendingModePill real={entry.envio_real} />
            </PaneRow>
          ),
        )}
      </PaneRows>
      {!rows.length && !adding && <EmptyListNote>{t(admin ? 'doc.no_dest_admin' : 'doc.no_dest')}</EmptyListNote>}
    </PaneCard>
  )
}
