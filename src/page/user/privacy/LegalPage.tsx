import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { AppHeader } from '@/components/ui/AppHeader';
import { PageBackground } from '@/components/ui/PageBackground';

/** One legal text on a page of its own. */
export function LegalPage({ title, children }: { title: string; children: ReactNode }) {
  return (
    <PageBackground>
      <AppHeader title={title} />
      <View style={{ flex: 1, padding: 16 }}>
        <ScrollView tabIndex={0} contentContainerStyle={{ paddingBottom: 40 }}>
          {children}
        </ScrollView>
      </View>
    </PageBackground>
  );
}
