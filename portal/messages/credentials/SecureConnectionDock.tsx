import { useState } from 'react'
import { asRecord, asText } from '#base/values.ts'
import { findUnansweredStep } from '#conversations/findUnansweredStep.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { credentialTexts } from '#locale/texts/credentials.ts'
import { useTexts } from '#locale/translate.ts'
import { Dock, DockHeader } from '../questions/Dock.tsx'

const SecureConnectionCard = lazyComponent(() => import('./SecureConnectionCard.tsx'), 'SecureConnectionCard')

function findPendingSecureConnection(messages: ChatMessage[]) {
  const step = findUnansweredStep(messages, ({ result }) => {
    const { card, id, estado } = asRecord(result)
    return card === 'conexion_segura' && Boolean(asText(id)) && estado === 'pendiente'
  })
  const { id, nombre } = asRecord(step?.part.result)
  return step && { key: step.key, id: asText(id), nombre: asText(nombre) }
}

function PendingConnection({ id, nombre }: { id: string; nombre: string }) {
  const t = useTexts(credentialTexts)
  const [saved, setSaved] = useState(false)
  return (
    <Dock aria-label={t('cred.dock')}>
      {saved ? (
        <ActionLine notice={t('cred.dock_saved')} className="px-4 py-3" />
      ) : (
        <>
          <DockHeader title={t('cred.dock_title')} subtitle={t('cred.dock_line')} />
          <div className="border-t px-4 py-3.5">
            <SecureConnectionCard id={id} nombre={nombre || t('cred.unnamed')} onSaved={() => setSaved(true)} />
          </div>
        </>
      )}
    </Dock>
  )
}

export function SecureConnectionDock({ messages, streaming }: { messages: ChatMessage[]; streaming: boolean }) {
  const pending = !streaming && findPendingSecureConnection(messages)
  return pending && <PendingConnection key={pending.key} id={pending.id} nombre={pending.nombre} />
}
