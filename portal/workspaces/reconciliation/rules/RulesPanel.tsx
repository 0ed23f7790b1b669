import { useState } from 'react'
import { createSearchMatcher } from '#base/text.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { DialogPage } from '../run/DialogPage.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { CollapsedText, RuleApprovalCards } from './RuleApprovalCards.tsx'
import { RuleCard } from './RuleCard.tsx'

const PAGE_SIZE = 10

export function RulesPanel({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { data } = workspace
  const [{ search, limit }, setView] = useState({ search: '', limit: PAGE_SIZE })
  const rules = data.desglose_reglas ?? []
  const searchable = rules.length > PAGE_SIZE
  const matchesSearch = createSearchMatcher(searchable ? search : '')
  const matching = rules.filter(({ titulo, detalle, condiciones }) =>
    matchesSearch(titulo, detalle, ...(condiciones ?? [])),
  )
  const shown = matching.slice(0, limit)
  return (
    <DialogPage workspace={workspace}>
      <div>
        <h3 className="font-semibold text-card">{t.pair('Tus reglas de conciliación', 'Your reconciliation rules')}</h3>
        <p className="text-muted text-note">
          {t.pair(
            'Abrí una regla para entender qué hace, qué exige y ver un ejemplo.',
            'Open a rule to understand what it does, what it requires and see an example.',
          )}
        </p>
      </div>
      <RuleApprovalCards workspace={workspace} />
      <CollapsedText
        summary={t.pair('Cómo se preparó esta comparación', 'How this comparison was prepared')}
        text={data.explicacion}
      />
      {searchable && (
        <SearchBox
          label={t.pair('Buscar reglas', 'Search rules')}
          placeholder={t.pair('Buscar una regla', 'Find a rule')}
          value={search}
          onChange={(typed) => setView({ search: typed, limit: PAGE_SIZE })}
        />
      )}
      {shown.length ? (
        <div className="rounded-card border border-line">
          <ol className="divide-y divide-line">
            {shown.map((rule, index) => (
              <RuleCard
                key={rule.clave}
                rule={rule}
                data={data}
                number={index + 1}
                review={data.puede_conciliar === false}
                formatTotal={workspace.pages.formatTotal}
              />
            ))}
          </ol>
          <InfiniteScrollFooter
            loaded={shown.length}
            total={matching.length}
            hasMore={shown.length < matching.length}
            onLoadMore={() => setView({ search, limit: limit + PAGE_SIZE })}
            noun={t.pair('reglas', 'rules')}
          />
        </div>
      ) : (
        <EmptyState>
          {rules.length
            ? t.pair('No encontramos reglas para esta búsqueda.', 'No rules match this search.')
            : t.pair(
                'Todavía no hay reglas explicadas para esta comparación.',
                'No explained rules are available for this comparison yet.',
              )}
        </EmptyState>
      )}
    </DialogPage>
  )
}
