import { asText } from '#base/values.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { DownloadLink } from '../files/DownloadLink.tsx'
import { Picture } from '../previews/ImagePreview.tsx'
import type { ToolResult } from '../results/toolResult.ts'

export function AiImageCard({ r }: { r: ToolResult }) {
  const t = useTexts(filesTexts)
  const name = asText(r.nombre)
  return (
    <figure>
      <div className="overflow-hidden rounded-card border">
        <Picture url={r.descarga} alt={name} className="w-full" />
      </div>
      <figcaption className="mt-2 flex items-center justify-between gap-3 text-muted text-note">
        {t('files.ai_image')}
        <DownloadLink url={r.descarga} name={name} variant="default" />
      </figcaption>
    </figure>
  )
}
