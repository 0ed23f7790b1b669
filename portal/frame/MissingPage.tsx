import { useQuery } from '@tanstack/react-query'
import { useLocation } from 'react-router'
import { MissingScreen } from '#core/MissingScreen.tsx'
import { boardQuery } from '#core/queries.ts'
import { MENU_MODULE_LIST } from '#kit/menuModules.ts'
import { Breadcrumb } from '#kit/topbar/Breadcrumb.tsx'
import { TopBar } from '#kit/topbar/TopBar.tsx'
import { sectionItems } from './sidebar/sections/railItems.ts'

/** A signed-in route without a screen: the notice, under the name by which the sidebar knows the route. */
export function MissingPage() {
  const { pathname } = useLocation()
  const { data: board = [] } = useQuery(boardQuery)
  const title = [...MENU_MODULE_LIST, ...sectionItems(board)].find(({ to }) => to === pathname)?.titulo
  return (
    <>
      <TopBar>{title && <Breadcrumb items={[title]} />}</TopBar>
      <MissingScreen />
    </>
  )
}
