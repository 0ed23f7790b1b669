import { Tooltip } from 'radix-ui'
import { useLayoutEffect } from 'react'
import { Link, useParams, useSearchParams } from 'react-router'
import { applyTheme, removeTheme } from '#core/theme/applyTheme.ts'
import { THEMES } from '#core/theme/themes.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { LANGUAGES, setLanguage } from '#locale/language.ts'
import { EntryView } from './EntryView.tsx'
import { galleryEntries } from './entries.ts'

/** The URL parameters that set how the page looks, and their allowed values. The first value is the default. */
const APPEARANCE_PARAMETERS: Record<string, readonly string[]> = {
  theme: THEMES.map(({ id }) => id),
  lang: LANGUAGES,
  width: ['full', '1024', '640', '390'],
}

function AppearanceSwitches() {
  const [query, setQuery] = useSearchParams()
  return Object.entries(APPEARANCE_PARAMETERS).map(([name, choices]) => (
    <select
      key={name}
      aria-label={name}
      value={query.get(name) ?? choices[0]}
      onChange={(event) => setQuery({ ...Object.fromEntries(query), [name]: event.target.value })}
      className="field h-8 w-24"
    >
      {choices.map((choice) => (
        <option key={choice}>{choice}</option>
      ))}
    </select>
  ))
}

function EntryLinks({ selectedName }: { selectedName?: string }) {
  const [query] = useSearchParams()
  return [...Map.groupBy(galleryEntries, ({ folder }) => folder)].map(([folder, entries]) => (
    <div key={folder} className="max-md:flex">
      <p className="px-2.5 pt-4 pb-1 font-semibold text-caption text-muted max-md:hidden">{folder}</p>
      {entries.map(({ name }) => (
        <Link
          key={name}
          to={`/gallery/${name}?${query}`}
          aria-current={name === selectedName ? 'page' : undefined}
          ref={name === selectedName ? (link) => link?.scrollIntoView({ block: 'nearest' }) : undefined}
          className="block rounded-control px-2.5 py-1.5 text-compact hover:bg-hover aria-[current]:bg-surface aria-[current]:shadow-card"
        >
          {name}
        </Link>
      ))}
    </div>
  ))
}

/** For example `/gallery/Select?theme=dark&lang=pt&width=390`. The page exists only in the development build. */
export function GalleryPage() {
  const params = useParams()
  const [query] = useSearchParams()
  const entry = galleryEntries.find(({ name }) => name === params.entry) ?? galleryEntries[0]

  useLayoutEffect(() => {
    applyTheme(query.get('theme'))
    setLanguage(LANGUAGES.find((code) => code === query.get('lang')) ?? 'es')
    return removeTheme
  }, [query])

  return (
    <div className="flex min-h-dvh max-md:flex-col">
      <nav className="top-0 shrink-0 overflow-auto p-3 max-md:flex md:sticky md:h-dvh md:w-56">
        <EntryLinks selectedName={entry?.name} />
      </nav>
      <main className="min-w-0 flex-1 bg-sheet p-4 shadow-card md:my-2 md:mr-2 md:rounded-card md:p-6">
        <header className="mb-6 flex flex-wrap items-center gap-2">
          <h1 className="mr-auto text-title">{entry?.name}</h1>
          <AppearanceSwitches />
        </header>
        <div className="@container" style={{ maxWidth: Number(query.get('width')) || undefined }}>
          <Tooltip.Provider>
            <ErrorBoundary key={entry?.name}>{entry && <EntryView entry={entry} />}</ErrorBoundary>
          </Tooltip.Provider>
        </div>
      </main>
      <ConfirmDialogHost />
    </div>
  )
}
