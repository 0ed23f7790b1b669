import { useState } from 'react'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { chartTexts } from '#locale/texts/charts.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { Disclosure } from '../Disclosure.tsx'
import { formatCount, formatShortMoney, magnitude, rowCurrency } from '../valueFormats.ts'
import { BarRow } from './BarList.tsx'
import { formatTaxLineAmount, formatTaxRate, type TaxLinesProps, TaxTotal, taxLineRate } from './taxLines.tsx'

const LINES_BEFORE_EXPANDING = 8

function describeTaxBasis(line: WidgetPoint, currency: string, t: Translator<typeof chartTexts>) {
  const { base_impuesto: basis, bruto: gross } = line
  const rate = formatTaxRate(taxLineRate(line))
  if (basis != null) {
    const children = t('taxline.on_basis', { rate, basis: formatShortMoney(basis, currency) })
    return { children, title: `${t('taxline.basis_help')}: ${formatMoney(basis, currency)}` }
  }
  if (gross) {
    const children = t('taxline.of_gross', { rate, gross: formatShortMoney(gross, currency) })
    return { children, title: `${t('taxline.gross_help')}: ${formatMoney(gross, currency)}` }
  }
  if (gross === 0) return { children: t('taxline.no_gross'), title: t('taxline.no_gross_help') }
  return { children: t('taxline.no_basis') }
}

function ReviewDetails({ line }: { line: WidgetPoint }) {
  const t = useTexts(chartTexts)
  const { alicuota_informada: rate, cobertura_base: coverage, avisos } = line
  if (rate == null && !coverage && !avisos?.length) return null
  return (
    <Disclosure summary={t('taxline.more')} className="px-2">
      <div className="space-y-1 pb-1 pl-4.5">
        {rate != null && <p>{t('taxline.reported_rate', { rate: formatTaxRate(rate) })}</p>}
        {coverage && <p>{t('taxline.coverage', { n: coverage.con_base, total: coverage.total })}</p>}
        <ul className="list-disc pl-4">
          {avisos?.map((notice) => (
            <li key={notice}>{notice}</li>
          ))}
        </ul>
      </div>
    </Disclosure>
  )
}

export function TaxLinesList({ points, source, onPick }: TaxLinesProps) {
  const t = useTexts(chartTexts)
  const [showsAll, setShowsAll] = useState(false)
  const longest = Math.max(1, ...points.map(magnitude))
  return (
    <div>
      <ul className="space-y-2.5">
        {(showsAll ? points : points.slice(0, LINES_BEFORE_EXPANDING)).map((line, index) => {
          const toReview = line.revision === 'revisar'
          return (
            <li key={index}>
              <BarRow
                bold
                label={line.clave}
                value={formatTaxLineAmount(line.valor, line, source)}
                title={line.sobre_que ? `${line.clave}: ${line.sobre_que}` : line.clave}
                ratio={magnitude(line) / longest}
                onClick={onPick && (() => onPick(index))}
              />
              <p className="mt-1 flex flex-wrap gap-x-3 pr-2.5 pl-3 text-caption text-muted">
                <span className="mr-auto" {...describeTaxBasis(line, rowCurrency(line, source), t)} />
                <span>{t('taxline.entries', { n: formatCount(line.cantidad) })}</span>
                {toReview && <span className="text-warn">{t('taxline.review')}</span>}
              </p>
              {toReview && <ReviewDetails line={line} />}
            </li>
          )
        })}
      </ul>
      {points.length > LINES_BEFORE_EXPANDING && (
        <ActionButton
          type="button"
          size="sm"
          variant="ghost"
          aria-expanded={showsAll}
          onClick={() => setShowsAll(!showsAll)}
          className="mt-2 not-aria-expanded:print:inline-flex text-accent"
        >
          {showsAll ? t('taxline.show_less') : t('taxline.show_rest', { n: points.length - LINES_BEFORE_EXPANDING })}
        </ActionButton>
      )}
      <div className="pr-2.5 pl-3">
        <TaxTotal label={t('taxline.total_all')} points={points} source={source} />
      </div>
    </div>
  )
}
