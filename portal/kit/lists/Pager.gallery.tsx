import { useState } from 'react'
import { Pager } from './Pager.tsx'

export function ThreePages() {
  const [page, setPage] = useState(1)
  return <Pager page={page} pages={3} onPage={setPage} />
}

export const NoPages = () => <Pager page={1} pages={0} onPage={() => {}} />
