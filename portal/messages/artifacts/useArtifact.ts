import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { asNumber, asText } from '#base/values.ts'
import { openArtifactPanel, useArtifactPanel } from '#conversations/chatPanels.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { useLanguage } from '#locale/language.ts'
import { idAsText, type ToolResult } from '../results/toolResult.ts'
import { describeArtifact } from './describeArtifact.ts'

/** Returns the file that a result delivered, in the version that the user has chosen. */
export function useArtifact(r: ToolResult, conversationId?: string) {
  const language = useLanguage()
  const resultId = idAsText(r.id) ?? ''
  const resultFormat = asText(r.formato) || 'pdf'
  const versioned = Boolean(conversationId && resultId)
  const [chosenId, setChosenId] = useState(resultId)
  const inPanel = useArtifactPanel(conversationId)
  const { data } = useQuery({
    queryKey: ['export-versions', resultId],
    queryFn: () => apiClient.exportVersions(resultId),
    enabled: versioned,
    staleTime: 60_000,
  })

  const versions = (versioned && data?.versiones) || []
  const findVersion = (versionId: string) => versions.find(({ id }) => idAsText(id) === versionId)

  function describeVersion(versionId: string) {
    const chosen = findVersion(versionId) ?? findVersion(resultId)
    const fileId = idAsText(chosen?.id) ?? resultId
    const format = chosen?.formato ?? resultFormat
    const size = chosen?.tamano ?? asNumber(r.tamaño) ?? 0
    const version = chosen && versions.length > 1 ? versions.indexOf(chosen) + 1 : 0
    return {
      fileId,
      formato: format,
      nombre: asText(r.nombre) || asText(r.name) || 'documento.pdf',
      descarga: chosen?.descarga ?? asText(r.descarga),
      // The tool result describes the rows of one version. Omit them for the other versions.
      detalle: describeArtifact(fileId === resultId ? r : {}, { format, size, version }, language),
    }
  }
  const file = describeVersion(chosenId)

  /** Chooses a version. If this file is also open in the side panel, the panel shows the same version. */
  function choose(id: string) {
    setChosenId(id)
    if (inPanel?.fileId === file.fileId) openArtifactPanel({ ...inPanel, ...describeVersion(id) })
  }

  return { file, versions, choose, previewable: versioned || (resultFormat === 'pdf' && Boolean(r.descarga)) }
}
