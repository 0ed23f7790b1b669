import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { renderHook } from 'vitest-browser-react'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { InfiniteScrollFooter } from './InfiniteScrollFooter.tsx'
import { useAccumulatedPages } from './useAccumulatedPages.ts'

/** Filters, page asked, page at hand, its rows (a letter each), and the list that results. */
type Step = [resetKey: string, page: number, dataPage: number | undefined, rows: string | undefined, list: string]

const TWO_PAGES: Step[] = [
  ['all', 1, 1, 'ab', 'ab'],
  ['all', 2, undefined, undefined, 'ab'],
  ['all', 2, 2, 'bc', 'abc'],
]

test.for<[string, ...Step[]]>([
  ['a page fetched again replaces its own rows', ['all', 2, 2, 'x', 'abx']],
  ['a fresh first page drops the later ones', ['all', 1, 1, 'z', 'z']],
  [
    'no page is skipped or taken unasked',
    ['all', 4, 4, 'x', 'abc'],
    ['all', 2, 3, 'x', 'abc'],
    ['all', 3, 3, 'd', 'abcd'],
  ],
  ['new filters never show an old later page', ['paid', 1, 2, 'bc', ''], ['paid', 1, 1, 'p', 'p']],
  ['new filters that fail leave no old rows', ['paid', 1, 1, 'ab', 'ab'], ['paid', 1, undefined, undefined, '']],
])('%s', async ([, ...steps]) => {
  const hook = await renderHook((step?: Step) => {
    const [resetKey = '', page = 1, dataPage, rows] = step ?? []
    return useAccumulatedPages({ resetKey, page, dataPage, rows: rows?.split(''), keyOf: (row) => row })
  })
  for (const step of [...TWO_PAGES, ...steps]) {
    await hook.rerender(step)
    expect(hook.result.current.join('')).toBe(step[4])
  }
})

function Ledger({ fetchPage }: { fetchPage: (page: number) => Promise<{ page: number; rows: string[] }> }) {
  const [page, setPage] = useState(1)
  const query = useQuery({
    queryKey: ['documents', page],
    queryFn: () => fetchPage(page),
    placeholderData: keepPreviousData,
  })
  const { data } = query
  const rows = useAccumulatedPages({ resetKey: '', page, dataPage: data?.page, rows: data?.rows, keyOf: (row) => row })
  return (
    <div style={{ height: 200, overflow: 'auto' }}>
      <div style={{ height: rows.length * 200 }} />
      <InfiniteScrollFooter
        loaded={rows.length}
        total={data ? 1234 : 0}
        noun="asientos"
        hasMore={Boolean(data)}
        loading={query.isFetching}
        error={query.error}
        onRetry={query.refetch}
        onLoadMore={() => setPage(page + 1)}
      />
    </div>
  )
}

test('a list grows while its footer is near, stops at a failure and asks for that same page on a click', async () => {
  const asked: number[] = []
  async function fetchPage(page: number) {
    if (asked.push(page) === 2) throw new Error('El servidor no respondió.')
    return { page, rows: [`row ${page}`] }
  }
  await renderScreen(<Ledger fetchPage={fetchPage} />)
  await expect.element(screen.getByRole('alert')).toHaveTextContent('El servidor no respondió.')
  expect(asked).toEqual([1, 2])
  // A real click would scroll the box to the button.
  ;(screen.getByRole('button', { name: 'Volver a intentar' }).element() as HTMLElement).click()
  await expect.element(screen.getByText('Mostrando 3 de 1.234 asientos')).toBeInTheDocument()
  expect(asked).toEqual([1, 2, 2, 3])
})
