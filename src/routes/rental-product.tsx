import { Redirect } from 'expo-router'

export default function RetiredRentalProduct() {
  return <Redirect href="/?tab=blind-box" />
}
