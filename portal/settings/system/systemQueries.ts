import { queryOptions } from '@tanstack/react-query'
import type { Id } from '#core/api/commonRecords.ts'
import { systemCalls } from '#core/api/system.ts'

type Subject = 'admins' | 'access-requests' | 'inference' | 'organizations' | 'announcements'
type MailName = 'service-email' | 'service-email-google' | 'inbox-google'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<`system-${Subject}` | MailName | 'limits'> {}
}

export const adminsQuery = queryOptions({
  queryKey: ['system-admins'],
  queryFn: async () => (await systemCalls.systemAdmins()).administradores,
})
export const accessRequestsQuery = queryOptions({
  queryKey: ['system-access-requests'],
  queryFn: async () => (await systemCalls.accessRequests()).requests,
})
export const organizationsQuery = queryOptions({
  queryKey: ['system-organizations'],
  queryFn: async () => (await systemCalls.organizations()).empresas,
})
export const announcementsQuery = queryOptions({
  queryKey: ['system-announcements'],
  queryFn: async () => (await systemCalls.systemAnnouncements()).announcements,
})
export const usageQuery = (days: number) =>
  queryOptions({ queryKey: ['system-inference', days], queryFn: () => systemCalls.inferenceStats(days) })
export const userLimitsQuery = (org: Id) =>
  queryOptions({ queryKey: ['limits', org], queryFn: () => systemCalls.userLimits(org) })

export const serviceEmailQuery = queryOptions({
  queryKey: ['service-email'],
  queryFn: () => systemCalls.serviceEmail(),
  refetchOnWindowFocus: 'always',
})
export const senderGoogleQuery = queryOptions({
  queryKey: ['service-email-google'],
  queryFn: () => systemCalls.serviceEmailGoogle(),
  refetchOnWindowFocus: 'always',
})
export const inboxGoogleQuery = queryOptions({
  queryKey: ['inbox-google'],
  queryFn: () => systemCalls.inboxGoogle(),
  refetchOnWindowFocus: 'always',
})
