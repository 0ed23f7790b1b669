import { BrandLogo } from './BrandLogo.tsx'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from './Card.tsx'

export const WithAHeader = () => (
  <Card className="max-w-sm space-y-3 px-4.5 py-4">
    <CardHeader>
      <BrandLogo />
      <CardContent>
        <CardTitle>Ventas por comercio, con un título que no entra en una línea</CardTitle>
        <CardDescription>Importe vendido · Mes actual</CardDescription>
      </CardContent>
    </CardHeader>
    <p>Quilmes vendió 22 % más que en mayo.</p>
  </Card>
)
