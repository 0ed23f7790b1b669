import type { StudioState } from '#conversations/studio.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { studioTexts } from '#locale/texts/studio.ts'
import { useTexts } from '#locale/translate.ts'

export function StudioActivity({ studio: { notas = [], historial } }: { studio: StudioState }) {
  const t = useTexts(studioTexts)
  return (
    <div className="wrap-anywhere absolute inset-0 overflow-y-auto bg-surface p-4 text-compact">
      {notas.length > 0 && (
        <div className="mb-5 rounded-control bg-soft px-3.5 py-3">
          <h3 className="font-semibold">{t('studio.notes')}</h3>
          <ul className="mt-1.5 list-disc space-y-1 pl-4 marker:text-muted">
            {[...new Set(notas)].map((note) => (
              <li key={note}>{note}</li>
            ))}
          </ul>
        </div>
      )}
      <h3 className="font-semibold">{t('studio.log')}</h3>
      <ol className="mt-1 divide-y">
        {historial.toReversed().map(({ id, iteracion, accion }) => (
          <li key={id} className="flex items-baseline gap-2.5 py-2.5">
            <Pill className="figures shrink-0">v{iteracion}</Pill>
            {accion}
          </li>
        ))}
      </ol>
    </div>
  )
}
