import type { Warehouse, WarehouseRow } from '@/records/procurement'

/** The warehouses to buy from: each named branch, followed by its parent. */
export const warehousesIn = (rows: readonly WarehouseRow[]): Warehouse[] =>
  rows.flatMap((row) => [
    ...(row.companyComnoName
      ? [
          {
            name: row.companyComnoName,
            companyId: row.companyId,
            companyComno: row.companyComno,
            classify: row.itemClassify,
          },
        ]
      : []),
    ...(row.parentComnoName
      ? [
          {
            name: row.parentComnoName,
            companyId: row.parentCid,
            companyComno: row.parentComno,
            classify: row.parentClassify,
          },
        ]
      : []),
  ])
