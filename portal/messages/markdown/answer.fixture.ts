/** An answer with every kind of block. */
export const FORMATTED_ANSWER = `Hay **$ 18.642.300,00** vencidos en 23 facturas de 11 clientes. Cuatro concentran el 71 %, y a dos de ellos ya les habías reclamado en mayo.

| Cliente | Facturas | Mayor atraso | Vencido |
|---|---|---|---|
| Corralón Belgrano | 7 | 64 días | $ 5.240.800,00 |
| Hotel Mirador del Lago | 4 | 31 días | $ 3.615.450,50 |
| Panificadora San Telmo | 3 | — | $ 480.120,00 |
| **Total** | **14** | | **$ 9.336.370,50** |

## Qué haría hoy

1. **Llamar a Corralón Belgrano.** Prometió pagar el 12/06 y no entró nada.

2. **Mandar el recordatorio** a los otros dos:
   - con el detalle de cada factura;
   - con el alias \`cruzdelsur.cobros\`.

   Les llega hoy mismo.

> Las tasas por mora están en [el sitio del banco](https://banco.example/tasas). Para marcar lo vencido, usá #FDE7E4.

### La consulta

\`\`\`sql
SELECT cliente, SUM(importe) AS vencido

FROM facturas WHERE vence < CURRENT_DATE GROUP BY cliente;
\`\`\`

~~~
Un bloque con tildes

y una línea en blanco.
~~~

¿Preparo los recordatorios?`
