import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { DocumentUploadResult } from '#core/api/documentRecords.ts'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { AlertCircleIcon, ConfirmIcon, DocumentTextIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { PaneNote } from '../../parts/PaneNote.tsx'

type Texts = Translator<typeof documentTexts>

const OUTCOMES = ['failed', 'stored', 'recognized'] as const
type Outcome = (typeof OUTCOMES)[number]

function outcomeOf({ error, reconocido }: DocumentUploadResult): Outcome {
  if (error) return 'failed'
  return reconocido ? 'recognized' : 'stored'
}

/** Returns how many files had each outcome, the worst outcome first. */
const countOutcomes = (results: DocumentUploadResult[], t: Texts) =>
  OUTCOMES.flatMap((outcome) => {
    const n = results.filter((result) => outcomeOf(result) === outcome).length
    return n ? { outcome, label: t(`doc.count_${outcome}`, { n }) } : []
  })

export const summarizeUpload = (results: DocumentUploadResult[], toReview: number | undefined, t: Texts) =>
  joinWithDots(
    ...countOutcomes(results, t).map(({ label }) => label),
    toReview && t('doc.count_review', { n: toReview }),
  )

function describeResult({ error, resultado, reconocido }: DocumentUploadResult, nothingToReview: boolean, t: Texts) {
  if (error) return { Icon: AlertCircleIcon, color: 'text-bad', text: error }
  if (resultado && nothingToReview) return { Icon: ConfirmIcon, color: 'text-ok', text: resultado }
  const description = resultado || (reconocido ? `${t('doc.recognized')} ${reconocido}` : t('doc.no_reader'))
  return { Icon: DocumentTextIcon, color: 'text-muted', text: description }
}

function ResultRow({ result, nothingToReview }: { result: DocumentUploadResult; nothingToReview: boolean }) {
  const { Icon, color, text } = describeResult(result, nothingToReview, useTexts(documentTexts))
  return (
    <li className="flex gap-2.5 px-3 py-2">
      <Icon className={`mt-0.5 size-4 shrink-0 ${color}`} />
      <div className="wrap-anywhere min-w-0">
        <p className="font-semibold text-compact">{result.archivo}</p>
        <p className={`text-note ${result.error ? color : 'text-muted'}`}>{text}</p>
      </div>
    </li>
  )
}

type Props = {
  results: DocumentUploadResult[]
  /**
   * Whether no document of this upload needs review. Otherwise no file gets a tick, because the results do not tell
   * which file has the problem.
   */
  nothingToReview: boolean
}

/**
 * Lists the result of each file. The counts above it filter the list, to find three failures among sixty files.
 */
export function UploadResults({ results, nothingToReview }: Props) {
  const t = useTexts(documentTexts)
  const [chosen, setChosen] = useState<Outcome>()
  const counts = countOutcomes(results, t)
  const shownOutcome = counts.find(({ outcome }) => outcome === chosen)?.outcome
  return (
    <div className="flex flex-col gap-3">
      {results.length > 1 && (
        <fieldset aria-label={t('doc.results')} className="flex flex-wrap gap-2">
          <ToggleChip pressed={!shownOutcome} onClick={() => setChosen(undefined)}>
            {t('doc.count_files', { n: results.length })}
          </ToggleChip>
          {counts.map(({ outcome, label }) => (
            <ToggleChip key={outcome} pressed={outcome === shownOutcome} onClick={() => setChosen(outcome)}>
              {outcome === 'failed' && <AlertCircleIcon className="size-4 text-bad" />}
              {label}
            </ToggleChip>
          ))}
        </fieldset>
      )}
      <ul
        key={shownOutcome}
        aria-label={t('doc.results')}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
        tabIndex={0}
        className="max-h-60 divide-y divide-line overflow-y-auto rounded-control border border-line"
      >
        {results.map(
          (result, index) =>
            (!shownOutcome || outcomeOf(result) === shownOutcome) && (
              <ResultRow key={index} result={result} nothingToReview={nothingToReview} />
            ),
        )}
      </ul>
      {counts.some(({ outcome }) => outcome === 'stored') && <PaneNote icon={SparklesIcon}>{t('doc.teach')}</PaneNote>}
    </div>
  )
}
