import { repeat } from '#kit/loading/skeletonShapes.tsx'
import { extensionLabel, fileKind, fileTileClass } from '../files/fileIcons.ts'
import { Badge, DocumentPage, PreviewBackdrop, SheetStrip, Slide, TextPlaceholder } from './paper.tsx'
import { TextPreview } from './TextPreview.tsx'

const CHART_HEIGHTS = [45, 80, 60, 95]

const createSampleHtml = (title: string) => `<!doctype html>
<html>
  <head><title>${title}</title></head>
  <body>
    <main>
      <h1>${title}</h1>
    </main>
  </body>
</html>`

function SpreadsheetPicture({ label }: { label: string }) {
  return (
    <div className="paper">
      <SheetStrip>
        <TextPlaceholder width="96px" className="bg-current/25" />
        <Badge>{label}</Badge>
      </SheetStrip>
      {repeat(9, (row) => (
        <div className={`grid h-8 grid-cols-5 items-center gap-4 px-4 ${row % 2 ? 'bg-(--paper-green-faint)' : ''}`}>
          {repeat(5, () => (
            <TextPlaceholder />
          ))}
        </div>
      ))}
    </div>
  )
}

function SlidePicture({ label }: { label: string }) {
  return (
    <PreviewBackdrop className="max-sm:h-auto">
      <Slide strip={fileTileClass} footer={[label, '1']} className="max-w-151">
        <TextPlaceholder width="55%" className="h-3.5" />
        <TextPlaceholder width="35%" className="mt-3" />
        <div className="my-[4%] flex flex-1 items-end gap-[3%]">
          {CHART_HEIGHTS.map((height, index) => (
            <div
              key={height}
              className={`w-[12%] rounded-t-md ${fileTileClass}`}
              style={{ height: `${height}%`, opacity: 1 - index / 4 }}
            />
          ))}
        </div>
      </Slide>
    </PreviewBackdrop>
  )
}

/** A schematic picture of this kind of file, shown while there is no preview of the file itself. */
export function FilePlaceholder({ nombre, formato }: { nombre: string; formato?: string }) {
  const kind = fileKind(nombre, formato)
  const label = extensionLabel(nombre, formato)
  if (kind === 'table') return <SpreadsheetPicture label={label} />
  if (kind === 'presentation') return <SlidePicture label={label} />
  if (kind === 'code') return <TextPreview texto={createSampleHtml(nombre)} />
  return (
    <PreviewBackdrop className="items-center">
      <DocumentPage className="flex h-85 max-w-160 flex-col items-start gap-4">
        <TextPlaceholder width="56px" className={fileTileClass} />
        <p className="max-w-full truncate text-heading">{nombre}</p>
        {repeat(6, (line) => (
          <TextPlaceholder width={`${92 - 8 * line}%`} />
        ))}
        <Badge className={`mt-auto ${fileTileClass}`}>{label}</Badge>
      </DocumentPage>
    </PreviewBackdrop>
  )
}
