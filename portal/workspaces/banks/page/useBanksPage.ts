import { useId, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { BankAccount, BankMovement, BanksData } from '#core/api/bankRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { downloadFile } from '#kit/download.ts'
import { validateVisibleDates } from '#kit/fields/validateVisibleDates.ts'
import { type Direction, filtersForSameAccount } from '../movements/movementRules.ts'
import { useInvoiceMatches } from '../movements/useInvoiceMatches.ts'
import { selectSummaryTotals } from './bankReport.ts'
import { useBankFilters } from './useBankFilters.ts'
import { useBankReport } from './useBankReport.ts'
import { useOpenTabAndFocus } from './useOpenTabAndFocus.ts'

export const BANKS_TABS = { resumen: 'Resumen', movimientos: 'Movimientos', cuentas: 'Cuentas' }
export type BanksTab = keyof typeof BANKS_TABS

export type BanksOptions = {
  /** True on the separate page, false in a widget. */
  framed: boolean
  preview: boolean
  filtros?: SectionFilters
  initialData?: BanksData
  company: string
  tab: BanksTab
  setTab: (tab: BanksTab) => void
}

/** Keeps the whole state of the page. None of it survives a reload. */
export function useBanksPage(options: BanksOptions) {
  const { framed, preview, tab, setTab } = options
  // A section may contain this widget twice, so ids must be unique.
  const id = useId()
  const { tabsStart, openTabAndFocus } = useOpenTabAndFocus(id, setTab)
  const exporting = useAction()
  const matches = useInvoiceMatches(!preview)
  const filters = useBankFilters(options.filtros, dismissNotices)
  const source = useBankReport(filters.values, options)
  const { report, lastReport } = source
  const [summaryCurrency, setSummaryCurrency] = useState<string>()
  const [panelOpen, setPanelOpen] = useState(false)
  const [direction, setDirection] = useState<Direction>('all')
  const [accountSearch, setAccountSearch] = useState('')
  const [selected, select] = useState<BankMovement>()

  function dismissNotices() {
    exporting.dismiss()
    matches.confirming.dismiss()
  }

  function exportMovements() {
    if (!report || !validateVisibleDates()) return
    dismissNotices()
    const download = async () => {
      const { descarga, nombre } = await apiClient.exportBanks({ ...report.parameters, ...report.periodo })
      await downloadFile(descarga, nombre)
    }
    void exporting.run(download, { fallback: 'No pudimos descargar los movimientos.' })
  }

  function openAccountMovements({ plataforma, key, moneda }: BankAccount) {
    dismissNotices()
    filters.showAccount({ banco: plataforma, cuenta: key, moneda })
    openTabAndFocus('movimientos')
  }

  function openMovementsLike(movement: BankMovement) {
    if (lastReport) filters.showAccount(filtersForSameAccount(movement, lastReport))
    select(undefined)
    openTabAndFocus('movimientos')
  }

  return {
    ...source,
    id,
    tabsStart,
    framed,
    preview,
    tab,
    setTab,
    openTabAndFocus,
    filters,
    matches,
    exporting,
    exportMovements,
    setSummaryCurrency,
    panelOpen,
    setPanelOpen,
    direction,
    setDirection,
    accountSearch,
    setAccountSearch,
    selected,
    select,
    totals: report && selectSummaryTotals(report, summaryCurrency),
    openAccountMovements: source.live ? openAccountMovements : undefined,
    openMovementsLike: source.live ? openMovementsLike : undefined,
  }
}

export type Banks = ReturnType<typeof useBanksPage>
