import { ActionButton } from '#core/ui/Button.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { saveCsvFile } from '#kit/download.ts'
import { datesAreFinished } from '#kit/fields/datesAreFinished.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { writeCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import type { CsvFile } from './exports.ts'

type Props = {
  /** A list's file is made of `await source.fetchAll()`. If that fails nothing is saved, and the button says why. */
  file: () => CsvFile | Promise<CsvFile>
  label?: string
  /** Set it while the source is `outdated`: the file would bear the old name over the new rows. */
  disabled?: boolean
}

export function CsvButton({ file, label, disabled }: Props) {
  const t = useTexts(analyticsTexts)
  const { run, busy, error } = useAction()

  async function save() {
    const { name, lines, dialect = 'semicolonPoint' } = await file()
    saveCsvFile(writeCsv(lines, dialect), name)
  }

  return (
    <>
      <ActionButton type="button" disabled={disabled} aria-busy={busy} onClick={() => datesAreFinished() && run(save)}>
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
