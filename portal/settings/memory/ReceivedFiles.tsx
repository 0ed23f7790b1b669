import type { ReaderScript, ReceivedFile } from '#core/api/knowledgeRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { formatFileSize, formatNumber } from '#locale/formatNumbers.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { ScrollList } from '../parts/ScrollList.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'

export function ReceivedFiles({ files, scripts }: { files: ReceivedFile[]; scripts: ReaderScript[] }) {
  const t = useTexts(memoryTexts)
  if (files.length === 0) return <EmptyListNote>{t('mem.no_files')}</EmptyListNote>
  const readers = new Map(
    scripts.filter(({ activo, firma }) => activo && firma).map(({ firma, nombre }) => [firma, nombre]),
  )
  return (
    <ScrollList label={t('mem.files')} className="max-h-75">
      {files.map(({ id, nombre, firma, filas, size }) => (
        <li key={id} className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-2 gap-y-1 py-2">
          <DocumentTextIcon className="size-4 text-muted" />
          <span title={nombre} className="truncate text-compact">
            {nombre}
          </span>
          <span className="figures text-caption text-muted">
            {formatNumber(filas)} {t('mem.rows', { n: filas })} · {formatFileSize(Math.max(size, 1024))}
          </span>
          {readers.has(firma) && (
            <Pill tone="ok" className="col-span-2 col-start-2 max-w-full justify-self-start">
              <span className="truncate">
                {t('mem.reads_with')} {readers.get(firma)}
              </span>
            </Pill>
          )}
        </li>
      ))}
    </ScrollList>
  )
}
