export interface WarehouseTypeRecord {
  id: number
  groupId: number
  name: string
}

export interface StageCategoryRecord {
  id: number
  groupId: number
  description: string
  color: string
}
