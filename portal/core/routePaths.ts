// This file imports nothing, because the desktop program uses it too. The program must return the portal's entry page
// for every route, so that a reload works.

export const PUBLIC_PATHS = [
  '/conectar/:slug',
  '/figma-conectado',
  '/ventas-online-conectadas',
  '/facturacion-correo',
  '/whatsapp-login',
  '/desktop-login',
  '/auth/callback',
  '/verify-email',
  '/email-preferences',
  '/email-sender-connected',
  '/forgot-password',
  '/login',
  '/setup',
  '/signup',
  '/probar',
  '/solicitar-acceso',
  '/invite/:token',
  '/reset/:token',
  '/portal/:token',
] as const

export const SIGNED_IN_PATHS = [
  '/',
  '/c/:id',
  '/s/:id',
  '/conciliacion',
  '/facturacion',
  '/libros',
  '/stock',
  '/pos',
  '/compras',
  '/estudio',
  '/portal-clientes',
  '/servicios-crm',
  '/sueldos',
  '/produccion',
  '/correo',
  '/bancos/cuentas',
  '/servicios',
] as const

export type RoutePath = (typeof PUBLIC_PATHS)[number] | (typeof SIGNED_IN_PATHS)[number]

const PATTERNS = [...PUBLIC_PATHS, ...SIGNED_IN_PATHS].map(
  (route) => [route, new RegExp(`^${route.replace(/\/$/, '').replace(/:\w+/g, '[^/]+')}/?$`)] as const,
)

/** Returns the route to which a path belongs. The path must have no query or fragment. */
export function routeOf(pathname: string): RoutePath | undefined {
  return PATTERNS.find(([, pattern]) => pattern.test(pathname))?.[0]
}
