import { ActionButton } from '#core/ui/Button.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { saveCsvFile } from '#kit/download.ts'
import { validateVisibleDates } from '#kit/fields/validateVisibleDates.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import type { CsvFile } from './exports.ts'

type Props = {
  /**
   * Returns the file. For a list, build it from `await source.fetchAll()`. If that fails, nothing is saved and an error
   * is shown.
   */
  file: () => CsvFile | Promise<CsvFile>
  label?: string
  /**
   * Set this while `source.isPreviousData`. Otherwise, for example, a file named after one month could contain the rows
   * of another.
   */
  disabled?: boolean
}

export function CsvButton({ file, label, disabled }: Props) {
  const t = useTexts(analyticsTexts)
  const { run, busy, error } = useAction()

  async function save() {
    const { name, lines, dialect = 'semicolonPoint' } = await file()
    saveCsvFile(formatCsv(lines, dialect), name)
  }

  return (
    <>
      <ActionButton
        type="button"
        disabled={disabled}
        aria-busy={busy}
        onClick={() => validateVisibleDates() && run(save)}
      >
        {busy ? <InfinityLoader /> : <DownloadIcon />}
        <span>{label ?? t('an.download_csv')}</span>
      </ActionButton>
      {error && (
        <span role="alert" className="text-bad text-caption">
          {error}
        </span>
      )}
    </>
  )
}
