import { useSuspenseQuery } from '@tanstack/react-query'
import { capitalize } from '#base/text.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import type { GalleryEntry } from './entries.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'gallery'> {}
}

const toTitle = (name: string) => capitalize(name.replace(/\B[A-Z]/g, ' $&').toLowerCase())

export function EntryView({ entry }: { entry: GalleryEntry }) {
  const { data: states } = useSuspenseQuery({
    queryKey: ['gallery', entry.folder, entry.name],
    queryFn: async () => Object.entries(await entry.load()),
  })
  return (
    <div data-gallery-entry={entry.name} className="space-y-8">
      {states.map(([name, State]) => (
        <section key={name} data-gallery-state={name}>
          <h2 className="mb-3 font-semibold text-caption text-muted">{toTitle(name)}</h2>
          <ErrorBoundary>
            <State />
          </ErrorBoundary>
        </section>
      ))}
    </div>
  )
}
