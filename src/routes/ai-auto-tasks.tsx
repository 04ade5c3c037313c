import { Redirect } from 'expo-router'

export default function AiAutoTasksPage() {
  return <Redirect href="/ai-auto-records?view=tasks" />
}
