import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { useFileChooser } from '#kit/fields/useFileChooser.tsx'
import { UploadIcon } from '#locale/brivokUiIcons.ts'
import { TopBarButton } from './TopBarButton.tsx'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'section-imports'> {}
}

const ANY_READABLE = '.csv,.xlsx,.txt,.pdf'

type Props = { sectionId: string; importing: boolean; onFile: (file: File) => void }

/** Renders nothing for a section that accepts no files. */
export function ImportButton({ sectionId, importing, onFile }: Props) {
  const { data } = useQuery({
    queryKey: ['section-imports', sectionId],
    queryFn: () => apiClient.sectionImports(sectionId),
    staleTime: 60_000,
  })
  const options = data?.imports ?? []
  const accepted = options.flatMap(({ acepta }) => acepta || []).join(',') || ANY_READABLE
  const { chooser, choose } = useFileChooser(accepted, onFile)
  if (!options[0]) return null
  return (
    <>
      <TopBarButton
        icon={UploadIcon}
        caption={options[0].titulo}
        title={options.map(({ titulo, descripcion }) => `${titulo}: ${descripcion}`).join('\n')}
        working={importing}
        inactive={importing}
        onClick={choose}
      />
      {chooser}
    </>
  )
}
