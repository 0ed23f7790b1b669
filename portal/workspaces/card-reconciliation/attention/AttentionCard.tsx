import { useMemo, useState } from 'react'
import type { CardSalesReconciliation } from '#core/api/cardReconciliationRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { CheckCircleIcon } from '#locale/brivokUiIcons.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useReconcileTexts } from '../texts.ts'
import { AttentionDrawer } from './AttentionDrawer.tsx'
import { AttentionTable } from './AttentionTable.tsx'
import {
  type AttentionChoice,
  type AttentionItem,
  countAttentionItems,
  createAttentionLists,
  filterAttentionItems,
  groupByOrigin,
  LIST_KEYS,
} from './attentionLists.ts'
import { OriginFilter } from './OriginFilter.tsx'

const LIST_LABELS = {
  pendientes: 'rec.att_overdue',
  sin_identificar: 'rec.att_unidentified',
  diferencias: 'rec.att_salesdiff',
} as const

type Props = {
  reconciliation: CardSalesReconciliation
  choice: AttentionChoice
  onChoose: (choice: AttentionChoice) => void
}

function UnreconciledItems({
  reconciliation,
  choice,
  onChoose,
  onOpen,
}: Props & { onOpen: (item: AttentionItem) => void }) {
  const t = useReconcileTexts()
  const { search, origin } = choice
  const lists = useMemo(() => createAttentionLists(reconciliation.detalle), [reconciliation])
  const list = choice.list ?? LIST_KEYS.find((key) => lists[key].length) ?? 'pendientes'
  const items = lists[list]
  const groups = useMemo(() => groupByOrigin(items), [items])
  const shown = useMemo(() => filterAttentionItems(items, search, origin), [items, search, origin])

  const whenEmpty = {
    pendientes: t(reconciliation.banco?.movimientos ? 'rec.no_overdue' : 'rec.no_bank_check'),
    sin_identificar: t('rec.no_unidentified'),
    diferencias: (
      <span className="flex items-center gap-1.5 text-ok">
        <CheckCircleIcon />
        {t('rec.sales_ok')}
      </span>
    ),
  }
  const chips = LIST_KEYS.map((value) => ({
    value,
    label: (
      <>
        {t(LIST_LABELS[value])}{' '}
        <span className={classNames('figures text-caption', lists[value].length > 0 && 'font-semibold text-warn')}>
          {lists[value].length}
        </span>
      </>
    ),
  }))
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2 px-4.5 pt-1 pb-3">
        <FilterChips
          label={t('rec.sec_attention')}
          chips={chips}
          value={list}
          onChange={(next) => onChoose({ list: next, search })}
        />
        <SearchBox
          label={t('rec.filter_open')}
          value={search}
          onChange={(text) => onChoose({ ...choice, search: text })}
          className="w-64 @max-4xl:grow print:hidden"
        />
      </div>
      <OriginFilter
        groups={groups}
        period={reconciliation.periodo}
        origin={origin}
        onChange={(next) => onChoose({ ...choice, origin: next })}
      />
      <AttentionTable
        list={list}
        items={shown}
        label={`${t(LIST_LABELS[list])} (${shown.length})`}
        // If a filter hides all rows, say that nothing was found, not that nothing is overdue.
        empty={items.length ? t('rec.none_found') : whenEmpty[list]}
        onOpen={onOpen}
      />
    </>
  )
}

function AllReconciledMessage() {
  const t = useReconcileTexts()
  return (
    <EmptyState className="pb-8">
      <CheckCircleIcon className="mx-auto mb-2 size-7 text-ok" />
      <p className="font-semibold text-card text-ink">{t('rec.all_done')}</p>
      {t('rec.all_done_sub')}
    </EmptyState>
  )
}

export function AttentionCard(props: Props) {
  const t = useReconcileTexts()
  const [opened, setOpened] = useState<AttentionItem>()
  const { detalle, banco } = props.reconciliation
  const nothingOpen = banco?.movimientos ? <AllReconciledMessage /> : <EmptyState>{t('rec.no_bank_check')}</EmptyState>
  return (
    <TitledCard title={t('rec.sec_attention')} description={t('rec.sec_attention_sub')}>
      {countAttentionItems(detalle) ? <UnreconciledItems {...props} onOpen={setOpened} /> : nothingOpen}
      {opened && <AttentionDrawer item={opened} onClose={() => setOpened(undefined)} />}
    </TitledCard>
  )
}
