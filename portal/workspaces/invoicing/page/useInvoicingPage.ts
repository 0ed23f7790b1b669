import { useQuery } from '@tanstack/react-query'
import { useEffect, useLayoutEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { joinWithDots } from '#base/text.ts'
import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { useDescribeToAssistant } from '#kit/sections/sectionContext.ts'
import { createBlankInvoice } from '../editor/newInvoice.ts'
import { INVOICE_STATE_LABELS } from '../invoice/states.ts'
import { useBulkActions } from '../list/useBulkActions.ts'
import { useVoucherList } from '../list/useVoucherList.ts'
import { overviewQuery } from '../parts/overviewQuery.ts'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { INVOICING_TABS, type InvoicingTab, normalizeInvoicingTab } from './tabs.ts'
import { useInvoiceNavigation } from './useInvoiceNavigation.ts'

const OVERVIEW_POLL_MS = 15_000

/** Returns the state of the page, which is kept when the user switches tabs. */
export function useInvoicingPage() {
  const [searchParams] = useSearchParams()
  const tab = normalizeInvoicingTab(searchParams.get('tab'))
  const invoiceId = tab === 'invoices' ? searchParams.get('invoice') : null

  const setup = useQuery({
    queryKey: ['invoicing', 'setup'],
    queryFn: () => invoicingApi.setup(),
  })
  const invoicingAction = useInvoicingAction()
  const { editing, navigation, discarding } = useInvoiceNavigation(invoicingAction.busy, setup.data)
  const runner = { ...invoicingAction, busy: invoicingAction.busy || discarding.busy }
  const viewKey = editing ? `editor ${editing.editorKey}` : invoiceId ? `sheet ${invoiceId}` : tab
  const showsList = viewKey === 'invoices'
  const overview = useQuery({
    ...overviewQuery,
    enabled: showsList || tab === 'overview',
    refetchInterval: OVERVIEW_POLL_MS,
  })
  const vouchers = useVoucherList(showsList)
  const bulk = useBulkActions(runner, vouchers)

  const [registeredIssuer, setRegisteredIssuer] = useState<Issuer>()
  const [currency, setCurrency] = useState<string>()
  const balances = overview.data?.balances ?? []
  const balance = balances.find((candidate) => candidate.currency === currency) ?? balances[0]

  const { state } = vouchers
  const search = vouchers.search.trim()
  useDescribeToAssistant(
    'invoicing',
    joinWithDots(`Vista: ${tab}`, state && `Estado: ${state}`, search && `Búsqueda: "${search}"`),
    { Vista: INVOICING_TABS[tab], Estado: state && INVOICE_STATE_LABELS[state] },
  )

  // Hide the result of the last action when another invoice is opened. In Safari, a normal effect could run too late,
  // and hide the error of the next save.
  const opened = editing?.editorKey ?? invoiceId
  const { dismiss } = runner
  useLayoutEffect(() => {
    if (opened) dismiss()
  }, [opened, dismiss])

  // Hide the error about a note that was not discarded when the next action starts, because that action may discard it.
  const { dismiss: dismissDiscardError } = discarding
  useEffect(() => {
    if (invoicingAction.busy) dismissDiscardError()
  }, [invoicingAction.busy, dismissDiscardError])

  const openTab = async (next: InvoicingTab) => (await navigation.openTab(next)) && vouchers.onSelection([])
  const newInvoice = (customer?: Customer) => navigation.start(createBlankInvoice(setup.data?.issuers[0], customer))

  function showState(chosen: InvoiceState) {
    vouchers.onState(chosen)
    if (!showsList) void openTab('invoices')
  }

  return {
    tab,
    view: viewKey,
    invoiceId,
    editing,
    navigation,
    discarding,
    showsList,
    openTab,
    showState,
    newInvoice,
    runner,
    setup,
    overview,
    balances,
    balance,
    setCurrency,
    registeredIssuer,
    setRegisteredIssuer,
    vouchers,
    bulk,
  }
}

export type InvoicingPageState = ReturnType<typeof useInvoicingPage>
