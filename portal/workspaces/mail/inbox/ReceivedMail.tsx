import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { ArrowPathIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { subjectOrPlaceholder } from '../mailLabels.ts'

const OPENING = 'Abriendo mensaje…'

function ReceivedMessage({ id, onClose }: { id: string; onClose: () => void }) {
  const query = useQuery({ queryKey: ['personal-inbox-detail', id], queryFn: () => apiClient.personalMailDetail(id) })
  const { data } = query
  useReturnFocusToOpener()
  const untitled = query.isPending ? OPENING : 'Mensaje'
  return (
    <section aria-label="Mensaje recibido" className="min-w-0 rounded-control bg-soft p-4">
      <div className="mb-3 flex items-start gap-3">
        <div className="wrap-anywhere min-w-0 flex-1">
          <h3 className="font-semibold text-card">{data ? subjectOrPlaceholder(data.asunto) : untitled}</h3>
          <p className="text-muted text-note">{trimmedText(data?.de)}</p>
        </div>
        <IconButton label="Cerrar mensaje" onClick={onClose} className="-mt-1.5 -mr-1.5">
          <CloseIcon />
        </IconButton>
      </div>
      <ScreenState query={query} loading={<EmptyState>{OPENING}</EmptyState>} retryLabel="Volver a intentar">
        {({ texto }) => (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: needs the focus to be scrolled by keyboard
          <p ref={bringIntoView} tabIndex={0} className="wrap-anywhere max-h-65 overflow-y-auto whitespace-pre-wrap">
            {texto}
          </p>
        )}
      </ScreenState>
    </section>
  )
}

export function ReceivedMail() {
  const [cursor, setCursor] = useState('')
  const [openId, setOpenId] = useState('')
  const query = useQuery({
    queryKey: ['personal-inbox-mail', cursor],
    queryFn: () => apiClient.personalMail(cursor),
  })
  const next = query.data?.siguiente

  return (
    <div className="grid grid-cols-1 gap-2 border-t px-2 pt-2 pb-3">
      <div className="flex items-center justify-between gap-3 pr-1 pl-2.5">
        <p className="text-muted text-note">
          Para trabajar con un mensaje o crear una entrada automática, pedínoslo en una conversación privada.
        </p>
        <ActionButton variant="ghost" disabled={query.isFetching} onClick={() => query.refetch()}>
          <ArrowPathIcon />
          Actualizar
        </ActionButton>
      </div>
      <div className={classNames('grid grid-cols-1 gap-3 pr-1', openId && '@3xl:grid-cols-[320px_minmax(0,1fr)]')}>
        <ScreenState
          query={query}
          loading={<EmptyState>Buscando tus mensajes…</EmptyState>}
          retryLabel="Volver a intentar"
          isEmpty={({ correos }) => correos.length === 0}
          empty="Todavía no recibiste mensajes en esta dirección."
        >
          {({ correos }) => (
            <ul key={cursor} aria-label="Mensajes recibidos" className="max-h-75 overflow-y-auto">
              {correos.map(({ id, asunto, de }) => (
                <li key={id}>
                  <button
                    type="button"
                    aria-current={id === openId || undefined}
                    onClick={() => setOpenId(id)}
                    className="grid w-full rounded-control px-2.5 py-2 text-left -outline-offset-2 transition-colors hover:bg-soft aria-[current]:bg-accent-soft"
                  >
                    <span className="truncate font-semibold text-compact">{subjectOrPlaceholder(asunto)}</span>
                    <span className="truncate text-muted text-note">{trimmedText(de)}</span>
                  </button>
                </li>
              ))}
            </ul>
          )}
        </ScreenState>
        {openId && <ReceivedMessage key={openId} id={openId} onClose={() => setOpenId('')} />}
      </div>
      <div ref={focusAncestorOnRemoval} className="flex gap-2 px-2.5 empty:hidden">
        {cursor && <ActionButton onClick={() => setCursor('')}>Primeros mensajes</ActionButton>}
        {next && <ActionButton onClick={() => setCursor(next)}>Más mensajes</ActionButton>}
      </div>
    </div>
  )
}
