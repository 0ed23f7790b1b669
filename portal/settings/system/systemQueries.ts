/*
 * Pairs cache keys with the API calls that fill them, as ready-made React Query options for the
 * system settings. The list queries unwrap the array from the response, so their cache holds the
 * bare list; the others cache the response as it comes. Queries that take an argument are
 * functions and carry it in their key.
 */
import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'

type Subject = 'admins' | 'access-requests' | 'inference' | 'organizations' | 'announcements'
type MailCacheName = 'service-email' | 'service-email-google' | 'inbox-google'

/**
 * A subject such as 'admins' gives the name 'system-admins', the same text that opens its query
 * key below, so change both together.
 */
declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<`system-${Subject}` | MailCacheName | 'limits'> {}
}

export const adminsQuery = queryOptions({
  queryKey: ['system-admins'],
  queryFn: async () => (await apiClient.systemAdmins()).administradores,
})
export const accessRequestsQuery = queryOptions({
  queryKey: ['system-access-requests'],
  queryFn: async () => (await apiClient.accessRequests()).requests,
})
export const organizationsQuery = queryOptions({
  queryKey: ['system-organizations'],
  queryFn: async () => (await apiClient.organizations()).empresas,
})
export const announcementsQuery = queryOptions({
  queryKey: ['system-announcements'],
  queryFn: async () => (await apiClient.systemAnnouncements()).announcements,
})
/**
 * The days are part of the key, so the figures for 7 and 30 days are cached apart.
 */
export const usageQuery = (days: number) =>
  queryOptions({ queryKey: ['system-inference', days], queryFn: () => apiClient.inferenceStats(days) })
export const userLimitsQuery = (org: Id) =>
  queryOptions({ queryKey: ['limits', org], queryFn: () => apiClient.userLimits(org) })

/**
 * With 'always', a return to the window refetches even data that is still fresh; true would skip
 * it.
 */
export const serviceEmailQuery = queryOptions({
  queryKey: ['service-email'],
  queryFn: () => apiClient.serviceEmail(),
  refetchOnWindowFocus: 'always',
})
export const senderGoogleQuery = queryOptions({
  queryKey: ['service-email-google'],
  queryFn: () => apiClient.serviceEmailGoogle(),
  refetchOnWindowFocus: 'always',
})
export const inboxGoogleQuery = queryOptions({
  queryKey: ['inbox-google'],
  queryFn: () => apiClient.inboxGoogle(),
  refetchOnWindowFocus: 'always',
})
