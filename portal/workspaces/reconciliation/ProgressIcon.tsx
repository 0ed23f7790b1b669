import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { BuildingLibraryIcon, CollectionsIcon, ConfirmIcon, CreditCardIcon } from '#locale/brivokUiIcons.ts'
import { TranscriptIcon } from '#messages/TranscriptIcon.tsx'

const ICONS = { banco: BuildingLibraryIcon, ventas: CollectionsIcon, liquidaciones: CreditCardIcon }

/** Shows the icon of this type of reconciliation, or a tick once everything is reconciled. */
export function ProgressIcon({ tipo, done }: { tipo: ReconciliationType; done: boolean }) {
  const Icon = done ? ConfirmIcon : ICONS[tipo]
  return (
    <TranscriptIcon tone={done ? 'ok' : 'accent'}>
      <Icon />
    </TranscriptIcon>
  )
}
