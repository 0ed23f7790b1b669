import type { OfficeView } from '#core/api/fileRecords.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { DocumentPage, PreviewBackdrop, Slide } from './paper.tsx'
import { slidesOf } from './previewedFile.ts'

/** The maximum number of lines shown for a page or a slide, including the title. */
const MAX_PAGE_LINES = 40
const MAX_SLIDE_LINES = 8

type Props = { view: OfficeView; inline?: boolean }

function TextCutOffNote() {
  const t = useTexts(filesTexts)
  return <p className="mt-4 text-center text-caption text-muted">{t('files.text_cut')}</p>
}

function SlideText({ title, bullets }: { title: string; bullets: string[] }) {
  return (
    <>
      <p className="mb-[0.6em] line-clamp-2 shrink-0 font-bold text-[1.7em] leading-tight">{title}</p>
      <ul className="space-y-[0.3em]">
        {bullets.map((line, index) => (
          <li key={index}>• {line}</li>
        ))}
      </ul>
    </>
  )
}

function Presentation({ view, inline }: Props) {
  const t = useTexts(filesTexts)
  const slides = slidesOf(view)
  if (inline) {
    return (
      <PreviewBackdrop className="max-sm:h-auto">
        <Slide footer={[t('files.slides', { n: slides.length }), '1']} className="max-w-151">
          <SlideText title={view.titulo} bullets={view.lineas.slice(1, 6)} />
        </Slide>
      </PreviewBackdrop>
    )
  }
  return (
    <div className="flex flex-col gap-4">
      {slides.map((lines, index) => (
        <Slide key={index} footer={[view.titulo, `${index + 1} / ${slides.length}`]} className="max-w-205">
          <SlideText title={lines[0] || view.titulo} bullets={lines.slice(1, MAX_SLIDE_LINES)} />
        </Slide>
      ))}
      {slides.some(({ length }) => length > MAX_SLIDE_LINES) && <TextCutOffNote />}
    </div>
  )
}

export function OfficePreview({ view, inline }: Props) {
  if (view.kind === 'pptx') return <Presentation view={view} inline={inline} />
  const page = (
    <DocumentPage className="mx-auto h-fit min-h-105 max-w-180 space-y-3 leading-relaxed">
      <p className="text-heading">{view.titulo}</p>
      {view.lineas.slice(1, inline ? 16 : MAX_PAGE_LINES).map((line, index) => (
        <p key={index}>{line}</p>
      ))}
    </DocumentPage>
  )
  if (inline) return <PreviewBackdrop>{page}</PreviewBackdrop>
  return (
    <>
      {page}
      {view.lineas.length > MAX_PAGE_LINES && <TextCutOffNote />}
    </>
  )
}
