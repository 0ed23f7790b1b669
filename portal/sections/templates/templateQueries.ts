import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'templates' | 'template-preview'> {}
}

export const templatesQuery = (origin: string, search: string) =>
  queryOptions({
    queryKey: ['templates', origin, search],
    queryFn: () => apiClient.templates(search, origin),
    staleTime: 60_000,
  })

export const templatePreviewQuery = (id: string) =>
  queryOptions({
    queryKey: ['template-preview', id],
    queryFn: () => apiClient.templatePreview(id),
    staleTime: 60_000,
    retry: 1,
  })
