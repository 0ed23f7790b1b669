import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { asNumber, asText } from '#base/values.ts'
import { openArtifactPanel, useArtifactPanel } from '#conversations/panels.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { useLanguage } from '#locale/language.ts'
import { idText, type Result } from '../results/toolResult.ts'
import { artifactDetail } from './artifactDetail.ts'

/** The file that a result delivered, in the version that the user has chosen. */
export function useArtifact(r: Result, conversationId?: string) {
  const language = useLanguage()
  const ownId = idText(r.id) ?? ''
  const ownFormat = asText(r.formato) || 'pdf'
  const versioned = Boolean(conversationId && ownId)
  const [chosenId, setChosenId] = useState(ownId)
  const inPanel = useArtifactPanel(conversationId)
  const { data } = useQuery({
    queryKey: ['export-versions', ownId],
    queryFn: () => apiClient.exportVersions(ownId),
    enabled: versioned,
    staleTime: 60_000,
  })

  const versions = (versioned && data?.versiones) || []
  const withId = (wanted: string) => versions.find(({ id }) => idText(id) === wanted)

  function fileOf(wanted: string) {
    const chosen = withId(wanted) ?? withId(ownId)
    const fileId = idText(chosen?.id) ?? ownId
    const format = chosen?.formato ?? ownFormat
    const size = chosen?.tamano ?? asNumber(r.tamaño) ?? 0
    const version = chosen && versions.length > 1 ? versions.indexOf(chosen) + 1 : 0
    return {
      fileId,
      formato: format,
      nombre: asText(r.nombre) || asText(r.name) || 'documento.pdf',
      descarga: chosen?.descarga ?? asText(r.descarga),
      // The row counts in the result are valid only for its own version.
      detalle: artifactDetail(fileId === ownId ? r : {}, { format, size, version }, language),
    }
  }
  const file = fileOf(chosenId)

  /** Chooses a version, also in a side panel that shows this file. */
  function choose(id: string) {
    setChosenId(id)
    if (inPanel?.fileId === file.fileId) openArtifactPanel({ ...inPanel, ...fileOf(id) })
  }

  return { file, versions, choose, previewable: versioned || (ownFormat === 'pdf' && Boolean(r.descarga)) }
}
