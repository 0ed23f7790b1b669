import type { ReactNode } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { CardActionOutcome } from './ActionOutcome.tsx'
import { ButtonRow, FieldGrid, Form } from './Form.tsx'
import type { RecordForm } from './useRecordForm.ts'
import { WorkspaceCard } from './WorkspaceCard.tsx'

type Props = {
  title: string
  form: Pick<RecordForm<object>, 'action' | 'clear' | 'card'>
  saveLabel: string
  canEdit: boolean
  onSave: () => unknown
  children: ReactNode
}

export function RecordFormCard({ title, form, saveLabel, canEdit, onSave, children }: Props) {
  const { action, clear, card } = form
  return (
    <div ref={card}>
      <WorkspaceCard title={title}>
        <Form label={title} onSubmit={onSave}>
          {/* Disable the fields while saving. If the user went on typing into a new record, the next save would
              create a second one. */}
          <fieldset disabled={action.busy} className="min-w-0">
            <FieldGrid>{children}</FieldGrid>
          </fieldset>
          <CardActionOutcome {...action} />
          <ButtonRow>
            <Button type="submit" variant="dark" disabled={action.busy || !canEdit}>
              {saveLabel}
            </Button>
            <Button disabled={action.busy} onClick={clear}>
              Nuevo
            </Button>
          </ButtonRow>
        </Form>
      </WorkspaceCard>
    </div>
  )
}
