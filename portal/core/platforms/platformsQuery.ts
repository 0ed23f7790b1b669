import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '../api/apiClient.ts'

export const platformsQuery = queryOptions({ queryKey: ['platforms'], queryFn: () => apiClient.platforms() })
