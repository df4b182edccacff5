package com.selwarde.app;

import android.os.Bundle;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhonePlugin.class);
        super.onCreate(savedInstanceState);
        // The system lays its bars and the keyboard over the app. Where it still makes room itself, nothing is left to do here.
        int covers = WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout() | WindowInsetsCompat.Type.ime();
        ViewCompat.setOnApplyWindowInsetsListener(
            findViewById(android.R.id.content),
            (content, insets) -> {
                Insets covered = insets.getInsets(covers);
                content.setPadding(covered.left, covered.top, covered.right, covered.bottom);
                return WindowInsetsCompat.CONSUMED;
            }
        );
    }
}
