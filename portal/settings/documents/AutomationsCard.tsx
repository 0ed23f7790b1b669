import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { PauseOrDelete } from '#core/api/commonRecords.ts'
import type { DocumentAutomation } from '#core/api/documentRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { BoltIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../parts/PaneRows.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'

function AutomationRow({ automation, admin }: { automation: DocumentAutomation; admin: boolean }) {
  const t = useTexts(documentTexts)
  const action = useAction()
  const { id, nombre, destino, documentos, enviados, fallas, activo, ultimo_error } = automation
  const update = (change: PauseOrDelete) =>
    action.run(() => apiClient.updateAutomation(id, change), { refresh: ['documents'] })

  const counts = joinWithDots(
    destino ? `${t('doc.sent_to')} ${destino}` : t('doc.read_only'),
    `${formatNumber(documentos)} ${t(documentos === 1 ? 'doc.read_one' : 'doc.read_n')}`,
    `${formatNumber(enviados)} ${t(enviados === 1 ? 'doc.sent' : 'doc.sent_n')}`,
    fallas && `${formatNumber(fallas)} ${t('doc.fail_n')}`,
  )
  return (
    <PaneRow
      mark={<BoltIcon className={`size-4.5 shrink-0 ${activo ? 'text-ink' : 'text-muted'}`} />}
      title={nombre}
      detail={
        <>
          <p>{counts}</p>
          {ultimo_error && <p className="text-bad">{ultimo_error}</p>}
        </>
      }
      below={action.error && <ActionLine error={action.error} />}
    >
      {!activo && <Pill>{t('doc.paused')}</Pill>}
      {admin && (
        <>
          <RowButton aria-disabled={action.busy} onClick={() => update({ activo: !activo })}>
            {t(activo ? 'doc.pause' : 'doc.activate')}
          </RowButton>
          <RowButton
            danger
            aria-label={t('doc.delete_automation', { name: nombre })}
            aria-disabled={action.busy}
            onClick={() => update({ borrar: true })}
          >
            <TrashIcon />
          </RowButton>
        </>
      )}
    </PaneRow>
  )
}

export function AutomationsCard({ automations, admin }: { automations: DocumentAutomation[]; admin: boolean }) {
  const t = useTexts(documentTexts)
  return (
    <PaneCard title={t('doc.auto')} description={t('doc.auto_hint')} className="flex-1">
      <PaneRows>
        {automations.map((automation) => (
          <AutomationRow key={automation.id} automation={automation} admin={admin} />
        ))}
      </PaneRows>
      {!automations.length && <EmptyListNote>{t('doc.no_auto')}</EmptyListNote>}
    </PaneCard>
  )
}
