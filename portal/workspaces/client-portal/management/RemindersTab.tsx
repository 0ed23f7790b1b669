import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { centsToMoney } from '../../shared/figures.ts'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { clientPortalApi } from '../clientPortalApi.ts'
import type { DunningReminder, DunningRule } from '../records.ts'
import { DunningRuleForm } from './DunningRuleForm.tsx'
import { dunningRulesQuery, remindersQuery } from './queries.ts'
import { type ListProps, RowWriteButton } from './RowWriteButton.tsx'

const addCountToTitle = (title: string, rows?: unknown[]) => (rows ? `${title} (${rows.length})` : title)

const formatReminderDay = (daysAfterDue: number) =>
  daysAfterDue === 0 ? 'Día de vencimiento' : `${Math.abs(daysAfterDue)} días ${daysAfterDue < 0 ? 'antes' : 'después'}`

function DunningRuleLine({ stage, writes, editable }: ListProps & { stage: DunningRule }) {
  const deleteButton = editable && (
    <RowWriteButton
      writes={writes}
      recordName={stage.nombre}
      tone="text-bad"
      write={() => clientPortalApi.eliminarReglaDunning(stage.id)}
      notice="Regla eliminada."
    >
      Eliminar
    </RowWriteButton>
  )
  return (
    <PlainListItem detail={stage.plantilla} end={deleteButton}>
      {stage.nombre} · {formatReminderDay(stage.diasOffset)} ({stage.canal})
    </PlainListItem>
  )
}

/** Renders a reminder. Two rules may remind of the same invoice on the same day, so the key includes the index. */
const renderReminder = (reminder: DunningReminder, index: number) => (
  <PlainListItem key={`${reminder.invoiceRef}-${reminder.diasOffset}-${index}`} detail={reminder.mensajePreview}>
    {joinWithDots(
      reminder.contraparteNombre,
      centsToMoney(reminder.importeCentavos, reminder.moneda),
      reminder.reglaNombre,
    )}
  </PlainListItem>
)

export function RemindersTab(props: ListProps) {
  const stages = useQuery(dunningRulesQuery)
  const reminders = useQuery(remindersQuery)
  return (
    <>
      {props.editable && <DunningRuleForm writes={props.writes} />}
      <div className="grid items-start gap-4 @3xl:grid-cols-2">
        <TitledCard title={addCountToTitle('Etapas configuradas', dataUnlessFailed(stages))}>
          <ScreenState query={stages} empty="Todavía no configuraste etapas de recordatorio.">
            {(rows) => (
              <PlainList>
                {rows.map((stage) => (
                  <DunningRuleLine key={stage.id} stage={stage} {...props} />
                ))}
              </PlainList>
            )}
          </ScreenState>
        </TitledCard>
        <TitledCard title={addCountToTitle('Recordatorios que disparan hoy', dataUnlessFailed(reminders))}>
          <ScreenState query={reminders} empty="No hay facturas que coincidan hoy con tus reglas de recordatorio.">
            {(rows) => <PlainList>{rows.map(renderReminder)}</PlainList>}
          </ScreenState>
        </TitledCard>
      </div>
    </>
  )
}
