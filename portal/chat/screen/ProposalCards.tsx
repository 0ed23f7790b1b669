import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { type ComponentType, useRef } from 'react'
import { isFocusLost, useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Proposal } from '#core/api/dataObjects.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import {
  BoltIcon,
  CalendarDaysIcon,
  CollectionsIcon,
  SparklesIcon,
  TaxesIcon,
  UsersIcon,
} from '#locale/brivokUiIcons.ts'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { useTexts } from '#locale/translate.ts'

const PROPOSAL_CATEGORY_ICONS = new Map<string, ComponentType>([
  ['caja', CollectionsIcon],
  ['cobros', TaxesIcon],
  ['pagos', CalendarDaysIcon],
  ['clientes', UsersIcon],
  ['automatizar', BoltIcon],
])
const TONES = ['text-tone-violet', 'text-tone-blue', 'text-tone-teal']

const proposalsQuery = queryOptions({
  queryKey: ['proposals'],
  queryFn: () => apiClient.proposals(),
  staleTime: 60_000,
})

type Props = {
  /**
   * Sends the request of a proposal. Must resolve to true if the server received the request, so that the proposal is
   * marked as accepted.
   */
  onResolve: (request: string) => Promise<boolean>
  blocked?: boolean
}

export function ProposalCards({ onResolve, blocked }: Props) {
  const t = useTexts(chatScreenTexts)
  const cache = useQueryClient()
  const action = useAction()
  const section = useRef<HTMLElement>(null)
  useRestoreFocusAfterBusy(action.busy, section)
  const { data } = useQuery(proposalsQuery)
  if (!data?.length) return null

  async function saveDecision({ clave }: Proposal, estado: 'aceptada' | 'descartada') {
    await apiClient.decideProposal(clave, estado)
    await cache.invalidateQueries({ queryKey: proposalsQuery.queryKey })
  }
  async function dismissProposal(proposal: Proposal) {
    await saveDecision(proposal, 'descartada')
    // When the last proposal is gone, the whole section disappears, and the focus with it.
    if (!cache.getQueryData(proposalsQuery.queryKey)?.length && isFocusLost()) returnFocusToComposer(NEW_CHAT)
  }
  async function acceptProposal(proposal: Proposal) {
    if (await onResolve(proposal.pedido)) await saveDecision(proposal, 'aceptada')
  }
  const button = { type: 'button', disabled: action.busy || blocked } as const

  return (
    <section
      ref={section}
      tabIndex={-1}
      aria-label={t('p.title')}
      className="@container mt-11 animate-fade-in outline-none"
    >
      <h3 className="px-1 font-semibold text-card">{t('p.title')}</h3>
      <p className="mt-0.5 px-1 text-muted text-note">{t('p.sub')}</p>
      <ActionLine error={action.error} dismiss={action.dismiss} className="mt-3" />
      <div className="mt-3.5 grid @xl:grid-cols-3 gap-4">
        {data.slice(0, 3).map((proposal, index) => {
          const CategoryIcon = PROPOSAL_CATEGORY_ICONS.get(proposal.categoria) ?? SparklesIcon
          return (
            <Card
              key={proposal.clave}
              role="group"
              aria-label={proposal.titulo}
              className="flex animate-fade-in flex-col p-4"
            >
              <span className={`grid size-7 place-items-center rounded-[9px] bg-current/11 ${TONES[index]}`}>
                <CategoryIcon />
              </span>
              <h4 className="mt-3 font-semibold text-card">{proposal.titulo}</h4>
              <p className="mt-1 mb-4 flex-1 text-muted text-note">{proposal.por_que}</p>
              <div className="flex flex-wrap gap-1">
                <ActionButton
                  {...button}
                  variant="dark"
                  onClick={() => action.run(() => acceptProposal(proposal), { name: proposal.clave })}
                >
                  {t('p.resolve')}
                </ActionButton>
                <ActionButton
                  {...button}
                  variant="ghost"
                  className="px-2.5 text-muted"
                  onClick={() => action.run(() => dismissProposal(proposal), { name: proposal.clave })}
                >
                  {t('p.later')}
                </ActionButton>
              </div>
            </Card>
          )
        })}
      </div>
    </section>
  )
}
