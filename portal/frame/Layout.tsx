import { useQuery } from '@tanstack/react-query'
import { Navigate, Outlet } from 'react-router'
import { AuthRequired } from '#core/api/errors.ts'
import { meQuery } from '#core/session.ts'
import { AppearanceSync } from '#core/theme/AppearanceSync.tsx'

export function Layout() {
  const { data: user, error } = useQuery(meQuery)
  if (error instanceof AuthRequired) return <Navigate to="/login" replace />
  if (!user) return null
  return (
    <main className="flex h-dvh flex-col bg-sheet">
      <AppearanceSync org={user.org ?? ''} user={user.username} />
      <Outlet />
    </main>
  )
}
