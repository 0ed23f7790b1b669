import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { joinFacts } from '#base/text.ts'
import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { useScreenDescription } from '#kit/sections/sectionContext.ts'
import { useBulkActions } from '../list/useBulkActions.ts'
import { useVoucherList } from '../list/useVoucherList.ts'
import { useInvoicingRunner } from '../parts/useInvoicingRunner.ts'
import { normalizeInvoicingTab } from './tabContents.ts'
import { type InvoicingTab, invoicingSearch } from './tabs.ts'

const OVERVIEW_POLL_MS = 15_000

/** What outlasts a change of tab. */
export function useInvoicingPage() {
  const [address, setAddress] = useSearchParams()
  const tab = normalizeInvoicingTab(address.get('tab'))
  const showsList = tab === 'invoices'

  const runner = useInvoicingRunner()
  const setup = useQuery({ queryKey: ['invoicing', 'setup'], queryFn: invoicingApi.setup })
  const overview = useQuery({
    queryKey: ['invoicing', 'overview'],
    queryFn: invoicingApi.overview,
    enabled: showsList || tab === 'overview',
    refetchInterval: OVERVIEW_POLL_MS,
  })
  const vouchers = useVoucherList(showsList)
  const bulk = useBulkActions(runner, vouchers)

  const [currency, setCurrency] = useState<string>()
  const balances = overview.data?.balances ?? []
  const balance = balances.find((one) => one.currency === currency) ?? balances[0]

  const { state } = vouchers
  const search = vouchers.search.trim()
  useScreenDescription(
    'invoicing',
    joinFacts(`Vista: ${tab}`, state && `Estado: ${state}`, search && `Búsqueda: "${search}"`),
  )

  function openTab(next: InvoicingTab) {
    if (runner.busy) return
    vouchers.onSelection([])
    setAddress(invoicingSearch(address, next), { replace: next === tab })
  }

  function showState(chosen: InvoiceState) {
    vouchers.onState(chosen)
    if (!showsList) openTab('invoices')
  }

  return { tab, showsList, openTab, showState, runner, setup, overview, balances, balance, setCurrency, vouchers, bulk }
}

export type InvoicingPageState = ReturnType<typeof useInvoicingPage>
