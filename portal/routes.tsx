/*
 * Builds the app's router, mapping each known path to a screen whose code is mostly downloaded on
 * demand. `SCREENS` holds what to show per path, and `createRoutes` joins it with the public and
 * the signed-in path lists. Public pages stand alone, while signed-in pages are children of
 * `Layout`. Downloads go through `loadWithRetries`, so a short outage delays a page instead of
 * breaking it. The two chat paths are left out of the table and get one common route in
 * `createAppRouter`.
 */
import type { ComponentType } from 'react'
import { createBrowserRouter, Navigate, type RouteObject } from 'react-router'
import { LoginPage } from '#core/account/LoginPage.tsx'
import { abortableDelay } from '#core/api/timing.ts'
import { ErrorScreen } from '#core/ErrorScreen.tsx'
import { OutdatedBuild, retryableImport } from '#core/retryableImport.ts'
import { PUBLIC_PATHS, type RoutePath, SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { loadSectionPageCode } from '#sections/loadSectionPageCode.ts'

type Screen = Pick<RouteObject, 'Component' | 'lazy'>
/**
 * `NoInfer` makes the compiler take `Name` from the `name` argument alone. A module that has no
 * component exported under that name is then a compile error.
 */
type Load<Name extends string> = () => Promise<Record<NoInfer<Name>, ComponentType>>

/**
 * Counts the first try too. Six attempts have five pauses between them: 1 + 2 + 3 + 4 + 5 = 15
 * seconds, plus the time of the downloads themselves.
 */
const MAX_ATTEMPTS = 6

/** Retries a failed download for about 15 seconds, which is enough for a server to restart. */
async function loadWithRetries<Module>(load: () => Promise<Module>, attempt = 1): Promise<Module> {
  try {
    return await load()
  } catch (error) {
    // An `OutdatedBuild` ends the attempts at once, without a pause. After the last attempt the
    // caller gets the error of that attempt.
    if (attempt === MAX_ATTEMPTS || error instanceof OutdatedBuild) throw error
    await abortableDelay(1000 * attempt)
    return loadWithRetries(load, attempt + 1)
  }
}

/** A route whose module is downloaded on the first visit. */
function lazyRoute<Name extends string>(load: Load<Name>, name: Name): Screen {
  const fetchModule = retryableImport(load)
  // React Router calls `lazy` when the route is first matched and waits for it before showing the
  // page. An error that is left after the retries ends up in the `ErrorBoundary` of the root
  // route.
  return { lazy: async () => ({ Component: (await loadWithRetries(fetchModule))[name] }) }
}

/**
 * Shared by all frame routes, unlike the page modules, which have one import function per route.
 */
const fetchFrame = retryableImport(() => import('#frame/lazyFramePage.tsx'))

/** A route for a page inside the signed-in frame. Shows a placeholder at once, while the page's module is loading. */
function lazyFrameRoute<Name extends string>(load: Load<Name>, name: Name): Screen {
  const fetchModule = retryableImport(load)
  return {
    async lazy() {
      // Download the page in parallel with the frame's own code, which is also still loading at the first visit.
      void fetchModule().catch(() => {})
      // The early download above is only a head start: its result and its error are dropped, and
      // the `catch` avoids an unhandled rejection. The page is requested again below, this time
      // with retries.
      const { lazyFramePage } = await loadWithRetries(fetchFrame)
      // Passes on a function instead of awaiting the page here. The route is thus ready as soon as
      // the frame code is, and the placeholder can appear while the page loads.
      return { Component: lazyFramePage(async () => (await loadWithRetries(fetchModule))[name]) }
    },
  }
}

/**
 * Both URLs share one route. With separate routes, text that the user types during the first navigation between them
 * would be lost.
 */
const CHAT_PATHS = ['/', '/c/:id'] as const
type ChatPath = (typeof CHAT_PATHS)[number]
/**
 * Narrows the type as well, so that `createRoutes` can look up the remaining paths in `SCREENS`.
 */
const isChatPath = (path: RoutePath): path is ChatPath => CHAT_PATHS.some((other) => other === path)

/**
 * The `Record` type forces an entry for each `RoutePath` except the chat paths: a new path without
 * a screen does not compile.
 */
const SCREENS: Record<Exclude<RoutePath, ChatPath>, Screen> = {
  '/whatsapp-login': lazyRoute(() => import('#core/public-pages/whatsapp/WhatsappLinkPage.tsx'), 'WhatsappLinkPage'),
  '/desktop-login': lazyRoute(() => import('#core/account/DesktopLoginPage.tsx'), 'DesktopLoginPage'),
  '/auth/callback': lazyRoute(() => import('#core/account/AuthCallbackPage.tsx'), 'AuthCallbackPage'),
  '/verify-email': lazyRoute(() => import('#core/account/VerifyEmailPage.tsx'), 'VerifyEmailPage'),
  '/forgot-password': lazyRoute(() => import('#core/account/ForgotPasswordPage.tsx'), 'ForgotPasswordPage'),
  '/login': { Component: LoginPage },
  '/setup': lazyRoute(() => import('#core/account/SetupPage.tsx'), 'SetupPage'),
  '/signup': lazyRoute(() => import('#core/account/SignupPage.tsx'), 'SignupPage'),
  '/invite/:token': lazyRoute(() => import('#core/account/InvitePage.tsx'), 'InvitePage'),
  '/reset/:token': lazyRoute(() => import('#core/account/ResetPage.tsx'), 'ResetPage'),
  '/email-preferences': lazyRoute(() => import('#core/public-pages/EmailPreferencesPage.tsx'), 'EmailPreferencesPage'),
  '/conectar/:slug': lazyRoute(() => import('#core/connectors/ConnectionEntry.tsx'), 'ConnectionEntry'),
  '/email-sender-connected': lazyRoute(
    () => import('#settings/system/mail/EmailSenderConnectedPage.tsx'),
    'EmailSenderConnectedPage',
  ),
  '/figma-conectado': lazyRoute(() => import('#settings/figma/FigmaReturnPage.tsx'), 'FigmaReturnPage'),
  '/facturacion-correo': lazyRoute(
    () => import('#workspaces/invoicing/mail/InvoiceMailReturnPage.tsx'),
    'InvoiceMailReturnPage',
  ),
  '/ventas-online-conectadas': lazyRoute(
    () => import('#workspaces/invoicing/online/CommerceReturnPage.tsx'),
    'CommerceReturnPage',
  ),
  '/probar': lazyRoute(() => import('#core/public-pages/ProbarPage.tsx'), 'ProbarPage'),
  '/solicitar-acceso': lazyRoute(() => import('#core/public-pages/AccessRequestPage.tsx'), 'AccessRequestPage'),
  '/portal/:token': lazyRoute(() => import('#workspaces/client-portal/PublicPortalPage.tsx'), 'PublicPortalPage'),
  '/portal-clientes': lazyFrameRoute(
    () => import('#workspaces/client-portal/PortalGestionPage.tsx'),
    'PortalGestionPage',
  ),
  '/facturacion': lazyFrameRoute(() => import('#workspaces/invoicing/InvoicingPage.tsx'), 'InvoicingPage'),
  '/s/:id': lazyFrameRoute(loadSectionPageCode, 'SectionPage'),
  '/correo': lazyFrameRoute(() => import('#workspaces/mail/OutgoingMailPage.tsx'), 'OutgoingMailPage'),
  '/bancos/cuentas': lazyFrameRoute(() => import('#workspaces/banks/BanksPage.tsx'), 'BanksPage'),
  '/estudio': lazyFrameRoute(() => import('#workspaces/month-end/firm/EstudioPage.tsx'), 'EstudioPage'),
  '/libros': lazyFrameRoute(() => import('#workspaces/books/LibrosPage.tsx'), 'LibrosPage'),
  '/compras': lazyFrameRoute(() => import('#workspaces/purchases/ComprasPage.tsx'), 'ComprasPage'),
  '/sueldos': lazyFrameRoute(() => import('#workspaces/payroll/PayrollPage.tsx'), 'PayrollPage'),
  '/servicios-crm': lazyFrameRoute(() => import('#workspaces/service-desk/ServiceDeskPage.tsx'), 'ServiceDeskPage'),
  '/servicios': lazyFrameRoute(() => import('#workspaces/utilities/ServiciosPage.tsx'), 'ServiciosPage'),
  '/pos': lazyFrameRoute(() => import('#workspaces/counter/PosPage.tsx'), 'PosPage'),
  '/produccion': lazyFrameRoute(() => import('#workspaces/production/ProduccionPage.tsx'), 'ProduccionPage'),
  '/stock': lazyFrameRoute(() => import('#workspaces/stock/StockPage.tsx'), 'StockPage'),
  '/conciliacion': lazyFrameRoute(() => import('#workspaces/card-reconciliation/ReconcilePage.tsx'), 'ReconcilePage'),
}

/**
 * The empty array removes a chat path from the result: ['/', '/stock'] gives one route, for
 * '/stock'.
 */
const createRoutes = (paths: readonly RoutePath[]): RouteObject[] =>
  paths.flatMap((path) => (isChatPath(path) ? [] : { path, ...SCREENS[path] }))

/**
 * Vite replaces `import.meta.env.DEV` with a constant, so a production build drops the gallery
 * route together with its import.
 */
const developmentRoutes: RouteObject[] = import.meta.env.DEV
  ? [{ path: '/gallery/:entry?', ...lazyRoute(() => import('./gallery/GalleryPage.tsx'), 'GalleryPage') }]
  : []

export function createAppRouter() {
  // The chat children have a path but no component. Going from '/' to '/c/5' changes only the
  // matched child, and the parent with the chat stays mounted. The '*' route catches unknown
  // addresses and replaces them in the history, so that the back button does not return to them.
  return createBrowserRouter([
    {
      ErrorBoundary: ErrorScreen,
      // Leaves the page blank while the code of the first matched route is loading.
      HydrateFallback: () => null,
      children: [
        ...createRoutes(PUBLIC_PATHS),
        ...developmentRoutes,
        {
          ...lazyRoute(() => import('#frame/Layout.tsx'), 'Layout'),
          children: [
            {
              ...lazyFrameRoute(() => import('#chat/AuthStart.tsx'), 'ChatRoute'),
              children: CHAT_PATHS.map((path) => ({ path })),
            },
            ...createRoutes(SIGNED_IN_PATHS),
            { path: '*', element: <Navigate to="/" replace /> },
          ],
        },
      ],
    },
  ])
}
