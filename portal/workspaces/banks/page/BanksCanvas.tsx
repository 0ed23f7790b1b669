/*
 * Frames the bank page and derives two texts from its report: the subtitle and a description of
 * the current view for the assistant. Without a report, the subtitle is a fixed sentence and the
 * description is undefined.
 */
import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { BanksData } from '#core/api/bankRecords.ts'
import { useDescribeToAssistant } from '#kit/sections/sectionContext.ts'
import { BuildingLibraryIcon } from '#locale/brivokUiIcons.ts'
import { PageCanvas } from '../../shared/page/PageCanvas.tsx'
import { formatAccountCount, formatPeriod, formatUpdatedAt } from '../bankLabels.ts'
import { accountName, bankName } from './bankReport.ts'
import { BANKS_TABS, type Banks } from './useBanksPage.ts'

function formatSubtitle({ periodo, cuentas }: BanksData) {
  // `flatMap` flattens an empty array to nothing, so accounts without an update time drop out.
  const updates = cuentas.flatMap(({ actualizadoEn }) => actualizadoEn || [])
  // The default sort compares text, so the last entry is the latest only if the times are written
  // in a form that sorts chronologically. Sorting in place leaves the report alone, because
  // `updates` is a new array.
  const latest = formatUpdatedAt({ actualizadoEn: updates.sort().at(-1) })
  return joinWithDots(
    formatPeriod(periodo),
    formatAccountCount(cuentas.length),
    latest && `Última actualización ${latest}`,
  )
}

function describeForAssistant({ report, tab, totals }: Banks) {
  if (!report) return undefined
  // These are the filters with which the report was requested, so the description matches the data
  // on screen even if the user has chosen others since.
  const { banco, cuenta, moneda, buscar } = report.parameters
  return joinWithDots(
    `Vista: ${tab}`,
    `Moneda: ${totals?.moneda ?? moneda ?? report.cuentas[0]?.moneda ?? 'ARS'}`,
    banco && `Banco: ${bankName(report, banco)}`,
    cuenta && `Cuenta: ${accountName(report, cuenta)}`,
    `Período: ${formatPeriod(report.periodo, 'al')}`,
    buscar && `Búsqueda: "${buscar}"`,
  )
}

/** Adds the page's top bar, its title and the description for the docked assistant. A widget has none of them. */
export function BanksCanvas({ banks, children }: { banks?: Banks; children: ReactNode }) {
  // The hook must run on every render, so a missing `banks` is handled in its arguments instead of
  // by an early return.
  useDescribeToAssistant('bancos', banks && describeForAssistant(banks), { Vista: banks && BANKS_TABS[banks.tab] })
  return (
    <PageCanvas
      icon={BuildingLibraryIcon}
      title="Bancos"
      subtitle={banks?.report ? formatSubtitle(banks.report) : 'Cuentas, saldos y movimientos de tus bancos.'}
      breadcrumb="Bancos"
      refreshing={Boolean(banks?.report && banks.list.isFetching)}
      docked
    >
      {children}
    </PageCanvas>
  )
}
