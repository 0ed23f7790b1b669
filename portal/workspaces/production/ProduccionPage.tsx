/*
 * Puts together the production page: figures at the top and tabs for orders, recipes and projects.
 * The three lists are queried here for the tiles and tab counts, and the tabs use the same query
 * definitions, so TanStack Query serves both from one cache entry. One `writes` object is shared
 * by the page and its tabs. Viewing and editing are separate permissions: the first enables the
 * queries, the second is handed to the tabs as `editable`.
 */
import { useQuery } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { InboxIcon, Squares2X2Icon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatQuantity } from '../shared/figures.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { useOpenTabAndForm } from '../shared/page/useOpenTabAndForm.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { pluralize } from '../shared/pluralize.ts'
import { OrdersTab } from './OrdersTab.tsx'
import { ProjectsTab } from './ProjectsTab.tsx'
import { ordersQuery, PAGE_KEYS, projectsQuery, recipesQuery } from './queries.ts'
import { RecipesTab } from './RecipesTab.tsx'

export function ProduccionPage() {
  const can = useCan()
  // Without this permission the three queries below stay disabled, so their data is undefined, and
  // the page gets a text that says whom to ask for access.
  const enabled = can('ver_facturacion')
  const view = useOpenTabAndForm<'ordenes' | 'recetas' | 'proyectos'>('ordenes')
  // Created once here and passed down, so a write started in one tab is known to the page and the
  // other tabs. Write names therefore have to be distinct across the tabs.
  const writes = useWrites(PAGE_KEYS)
  const tab = { writes, editable: can('editar_datos') }

  // The spread adds `enabled` for this observer without changing the shared query definition.
  const orderList = useQuery({ ...ordersQuery, enabled })
  const recipeList = useQuery({ ...recipesQuery, enabled })
  const projectList = useQuery({ ...projectsQuery, enabled })
  const orders = orderList.data
  const recipes = recipeList.data
  const projects = projectList.data
  // Stays undefined until the orders have loaded, so the tile leaves out its detail instead of
  // claiming zero. A loaded empty list does give 0.
  const completed = orders?.filter(({ estado }) => estado === 'completada')
  // The tile's value counts the active projects and its detail counts all of them: with 3 active
  // out of 5, it shows 3 above a total of 5.
  const active = projects?.filter(({ estado }) => estado === 'activo')

  return (
    <OperationalPage
      icon={InboxIcon}
      breadcrumb="Producción y Proyectos"
      title="Producción (BOM / MRP) y Costeo por Proyecto"
      subtitle="Definí recetas con materias primas y merma esperada, ejecutá órdenes de producción con impacto real en Stock y medí la rentabilidad por proyecto."
      noAccessText={!enabled && 'Pedile a un administrador acceso a producción y proyectos.'}
      figures={[orderList, recipeList, projectList]}
      writes={writes}
      tiles={
        <>
          <StatTile
            label="Órdenes de producción"
            value={formatQuantity(orders?.length)}
            detail={completed && pluralize(completed.length, 'completada', 'completadas')}
            tone="blue"
            icon={InboxIcon}
          />
          <StatTile
            label="Recetas / BOM"
            value={formatQuantity(recipes?.length)}
            detail="Listas de materiales activas"
            tone="violet"
            icon={Squares2X2Icon}
          />
          <StatTile
            label="Proyectos activos"
            value={formatQuantity(active?.length)}
            detail={projects && pluralize(projects.length, 'en total', 'totales')}
            tone="green"
            icon={WalletIcon}
          />
        </>
      }
      tabs={{
        label: 'Secciones de producción',
        idBase: 'mfg-tabs',
        overflow: 'menu',
        value: view.tab,
        onChange: view.openTab,
        items: [
          { value: 'ordenes', label: 'Órdenes de producción', count: orders?.length, content: <OrdersTab {...tab} /> },
          { value: 'recetas', label: 'Recetas / BOM', count: recipes?.length, content: <RecipesTab {...tab} /> },
          {
            value: 'proyectos',
            label: 'Proyectos y Costeo',
            count: projects?.length,
            content: <ProjectsTab {...tab} />,
          },
        ],
      }}
    />
  )
}
