import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { FormatPreview, LearnedFormat } from '#core/api/knowledgeRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import { currentLocale } from '#locale/regions.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'format-preview'> {}
}

const PREVIEW_BOX_CLASS = 'grid min-h-29.5 place-items-center rounded-control bg-soft text-muted text-note'
const DECIMALS = { minimumFractionDigits: 2, maximumFractionDigits: 6 }

/**
 * Returns a column of the preview. Its numbers are formatted only if some have decimals, because whole numbers may be
 * years or voucher numbers.
 */
function createPreviewColumn(title: string, values: unknown[]) {
  const hasFractions = values.some((value) => typeof value === 'number' && !Number.isInteger(value))
  const formatValue = (value: unknown) =>
    hasFractions && typeof value === 'number'
      ? value.toLocaleString(currentLocale(), DECIMALS)
      : String(value ?? MISSING)
  return { title, formatValue, isFigure: values.some((value) => typeof value === 'number') }
}

function PreviewTable({ preview, detailed }: { preview: FormatPreview; detailed?: boolean }) {
  const rows = preview.filas.slice(0, detailed ? 8 : 5)
  const titles = detailed ? preview.columnas : preview.columnas.slice(0, 5)
  const columns = titles.map((title, index) =>
    createPreviewColumn(
      title,
      preview.filas.map((row) => row[index]),
    ),
  )
  const renderCells = (Cell: 'th' | 'td', row?: unknown[]) =>
    columns.map(({ title, formatValue, isFigure }, index) => {
      const text = row ? formatValue(row[index]) : title
      return (
        <Cell
          key={index}
          title={text}
          className={classNames('max-w-32.5 truncate px-2 py-1', isFigure ? 'figures text-right' : 'text-left')}
        >
          {text}
        </Cell>
      )
    })
  return (
    <table className="w-full text-caption">
      <thead className="bg-soft text-muted [&_th]:font-semibold">
        <tr>{renderCells('th')}</tr>
      </thead>
      <tbody className="divide-y divide-line">
        {rows.map((row, index) => (
          <tr key={index}>{renderCells('td', row)}</tr>
        ))}
      </tbody>
    </table>
  )
}

export function LearnedFormatPreview({ format, detailed }: { format: LearnedFormat; detailed?: boolean }) {
  const t = useTexts(memoryTexts)
  const { alcance, nombre, version } = format
  const preview = useQuery({
    // The version is part of the key, so that an older version does not show the newer one's columns.
    queryKey: ['format-preview', alcance, nombre, version],
    queryFn: () => apiClient.formatPreview(alcance, nombre),
    staleTime: 60_000,
  })
  return (
    <ScreenState
      query={preview}
      loading={
        <p role="status" className={classNames(PREVIEW_BOX_CLASS, 'animate-pulse')}>
          {t('gal.loading')}
        </p>
      }
      failed={t('gal.preview_fail')}
      empty={t('gal.preview_fail')}
      isEmpty={({ columnas }) => !columnas?.length}
      className={classNames(PREVIEW_BOX_CLASS, '[&_button]:relative')}
    >
      {(data) =>
        detailed ? (
          <section
            ref={shadeScrollEdges}
            aria-label={t('gal.showing')}
            // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
            tabIndex={0}
            className="overflow-x-auto rounded-control border border-line"
          >
            <PreviewTable preview={data} detailed />
          </section>
        ) : (
          // Fade out at the edge of the card, so that a cut-off amount does not look complete.
          <div className="mask-r-from-80% pointer-events-none overflow-hidden rounded-l-compact">
            <PreviewTable preview={data} />
          </div>
        )
      }
    </ScreenState>
  )
}
