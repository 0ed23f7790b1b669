import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { useCurrentUser } from '#core/session.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { FormatsGallery } from './formats/FormatsGallery.tsx'
import { MemoryView } from './MemoryView.tsx'

export function MemoryTab() {
  const t = useTexts(memoryTexts)
  const isAdmin = useCurrentUser()?.role === 'admin'
  const memory = useQuery({ queryKey: ['memory'], queryFn: () => apiClient.memory() })
  const [showsFormats, setShowsFormats] = useState(false)
  return (
    <>
      <ScreenState query={memory} loading={<TableSkeleton rows={6} cols={2} label={t('mem.loading')} />}>
        {(data) => <MemoryView memory={data} isAdmin={isAdmin} onOpenFormats={() => setShowsFormats(true)} />}
      </ScreenState>
      {/* Hide the gallery if the refetch failed: it would cover the error and offer actions on outdated formats. */}
      {showsFormats && memory.isSuccess && (
        <FormatsGallery formats={memory.data.formatos} isAdmin={isAdmin} onClose={() => setShowsFormats(false)} />
      )}
    </>
  )
}
